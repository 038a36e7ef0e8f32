#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "foundation/config/IPrerequisite.h"

class BaseUserEventTemplateConfig;
class StartEndPrerequisite;

/// One event: when it runs, for whom, and by which template.
class UserEventScheduleConfig {
 public:
  static constexpr const char* CONFIG_PATH = "config/user_events";
  static constexpr const char* EVENT_LEADERBOARD_PREFIX = "Event_";

  std::string name;  ///< the key of all that the player save keeps of it
  Prerequisites prereqs;
  std::string templateFile;
  int eventLeaderboardIndex = 0;
  std::shared_ptr<StartEndPrerequisite> startEnd;  ///< without one it is always on, and never ends

  // --- seconds of server time; an event without dates has 0 for both
  int64_t GetStartTimestamp() const;
  int64_t GetEndTimestamp() const;
  int64_t GetTimeLeftToStart() const;
  int64_t GetTimeLeftToEnd() const;
  int64_t GetTimeSinceEnded() const;
  /// What a countdown runs to: the start, then the end, then 0.
  int64_t GetTimestampToDisplay() const;

  bool IsActive() const;   ///< by its dates
  bool IsEnabled() const;  ///< by its conditions
  bool HasEnded() const;

  std::string GetEventLeaderboardName() const;
  std::string GetId() const { return name + templateFile; }  ///< for analytics

  std::shared_ptr<BaseUserEventTemplateConfig> GetTemplateConfig() const;
  std::string GetTemplateTheme() const;  ///< empty without a template, like the next
  std::vector<std::string> GetTutorialsNames() const;

  BOOST_DESCRIBE_CLASS(UserEventScheduleConfig, (),
                       (name, prereqs, templateFile, eventLeaderboardIndex, startEnd), (), ())
};

struct UserEventsConfig {
  int prunePeriod = 0;  ///< seconds after an event's end for which the player's progress in it is kept
  Prerequisites prereqs;
  std::vector<std::shared_ptr<UserEventScheduleConfig>> schedules;

  BOOST_DESCRIBE_CLASS(UserEventsConfig, (), (prunePeriod, prereqs, schedules), (), ())
};
