/*
 * Fills a row's fields so that the first value for a key wins, which makes the order of the calls
 * matter.
 */
#include "save/analytics/AnalyticsEvent.h"

#include "engine/core/Log.h"

namespace Quorvane {

void AnalyticsEvent::AddData(const std::string& key, Value value) {
  if (!data.try_emplace(key, std::move(value)).second)
    Log::Warning("Cannot add data; data already contains key \"" + key + "\".");
}

void AnalyticsEvent::AddFields(const ValueMap& fields) {
  for (const auto& [key, value] : fields) AddData(key, value);
}

}  // namespace Quorvane
