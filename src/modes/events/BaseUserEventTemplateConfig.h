#pragma once

#include <string>
#include <vector>

#include "foundation/managers/BaseModel.h"

/// What kind of event a schedule holds, and how it plays: a document in "config/user_events" that names its
/// class. Many schedules share one.
class BaseUserEventTemplateConfig : public BaseModel {
 public:
  enum class EventType { None = 0, Rage = 1 };
  BOOST_DESCRIBE_NESTED_ENUM(EventType, None, Rage)

  std::string theme;               ///< ends the keys of its sprites, templates and sounds
  std::vector<std::string> items;  ///< on the item bar

  virtual std::string eventType() const = 0;           ///< the name of its EventType
  virtual std::string GetLevelScreenType() const = 0;  ///< the name of the screen's class
  /// Tried in this order at the start of each level. The first is also the event's help page.
  virtual std::vector<std::string> GetTutorialsNames() const = 0;

  BOOST_DESCRIBE_CLASS(BaseUserEventTemplateConfig, (BaseModel), (theme, items), (), ())
};
