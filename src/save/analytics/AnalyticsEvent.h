#pragma once

#include <optional>
#include <string>

#include "engine/core/Value.h"

namespace Quorvane {

/// Where something happened, by the keys of AnalyticsContextName.
using AnalyticsContext = std::optional<ValueMap>;

namespace AnalyticsContextName {
inline constexpr char DIALOG_NAME[] = "dialogName";
inline constexpr char EVENT_SCHEDULE_NAME[] = "eventScheduleName";
inline constexpr char EVENT_TEMPLATE_NAME[] = "eventTemplateName";
inline constexpr char ORIGIN[] = "origin";
}  // namespace AnalyticsContextName

namespace AnalyticsNavActionResult {
inline constexpr char CLICKED[] = "clicked";
inline constexpr char DISMISSED[] = "dismissed";
inline constexpr char IMPRESSION[] = "impression";
inline constexpr char SWIPED[] = "swiped";
}  // namespace AnalyticsNavActionResult

/// One row of an analytics table. Fill it, then hand it to AnalyticsHelper::TrackEvent, once.
class AnalyticsEvent {
 public:
  std::string tableName;
  ValueMap data;

  explicit AnalyticsEvent(std::string tableName = "", ValueMap data = {})
      : tableName(std::move(tableName)), data(std::move(data)) {}
  virtual ~AnalyticsEvent() = default;

  /// Moves what a subclass knows into `data`, behind what its base has put there.
  virtual void PackData() {}
  /// A key that is there already keeps its value, with a warning.
  void AddData(const std::string& key, Value value);

 protected:
  void AddFields(const ValueMap& fields);
};

/// A row has all its fields; those that nobody set hold none.
inline Value AsField(const std::string& text) {
  return text.empty() ? Value() : Value(text);
}
template <class T>
Value AsField(const std::optional<T>& value) {
  return value ? Value(*value) : Value();
}

}  // namespace Quorvane
