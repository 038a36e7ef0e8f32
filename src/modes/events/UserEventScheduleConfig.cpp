/*
 * Answers questions about one event from its optional dates, its conditions and its template. The
 * time methods build on the two timestamps, which are 0 without dates, and the rest treat that 0
 * as no limit. The template is looked up through the config manager when it is needed, so theme
 * and tutorials fall back to empty values when there is none.
 */
#include "modes/events/UserEventScheduleConfig.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/time/StartEndPrerequisite.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/time/TimeHelper.h"
#include "modes/events/BaseUserEventTemplateConfig.h"

REGISTER_TYPE(UserEventScheduleConfig)
REGISTER_TYPE(UserEventsConfig)

int64_t UserEventScheduleConfig::GetStartTimestamp() const {
  return startEnd ? startEnd->GetStartTimestamp() : 0;
}

int64_t UserEventScheduleConfig::GetEndTimestamp() const {
  return startEnd ? startEnd->GetEndTimestamp() : 0;
}

int64_t UserEventScheduleConfig::GetTimeLeftToStart() const {
  return TimeHelper::GetTimeRemainingUntilEvent(GetStartTimestamp());
}

int64_t UserEventScheduleConfig::GetTimeLeftToEnd() const {
  return TimeHelper::GetTimeRemainingUntilEvent(GetEndTimestamp());
}

int64_t UserEventScheduleConfig::GetTimeSinceEnded() const {
  // Below 0 while the event has yet to end: 60 seconds before the end gives -60.
  return -GetTimeLeftToEnd();
}

int64_t UserEventScheduleConfig::GetTimestampToDisplay() const {
  // An event without dates counts as active and returns its end of 0, so it has no countdown.
  if (IsActive()) return GetEndTimestamp();
  return GetTimeLeftToStart() > 0 ? GetStartTimestamp() : 0;
}

bool UserEventScheduleConfig::IsActive() const {
  return !startEnd || startEnd->Check();
}

bool UserEventScheduleConfig::IsEnabled() const {
  return PrerequisiteHelper::CheckPrerequisites(prereqs);
}

bool UserEventScheduleConfig::HasEnded() const {
  // The first test keeps events without dates from counting as ended, since their end of 0 lies
  // far in the past. In the very second of the end the time since is 0, so the event has not ended
  // yet.
  return GetEndTimestamp() >= 1 && GetTimeSinceEnded() > 0;
}

std::string UserEventScheduleConfig::GetEventLeaderboardName() const {
  // Index 3 gives "Event_3"; schedules with the same index therefore share a board.
  return EVENT_LEADERBOARD_PREFIX + std::to_string(eventLeaderboardIndex);
}

std::shared_ptr<BaseUserEventTemplateConfig> UserEventScheduleConfig::GetTemplateConfig() const {
  if (!templateFile.empty())
    return ConfigManager::instance().GetConfig<BaseUserEventTemplateConfig>(CONFIG_PATH, templateFile);
  // Reached only with an empty file name; callers must be ready for null.
  Log::Warning("Cannot get UserEventTemplateConfig; templateFile is not set");
  return nullptr;
}

std::string UserEventScheduleConfig::GetTemplateTheme() const {
  const auto eventTemplate = GetTemplateConfig();
  return eventTemplate ? eventTemplate->theme : "";
}

std::vector<std::string> UserEventScheduleConfig::GetTutorialsNames() const {
  const auto eventTemplate = GetTemplateConfig();
  return eventTemplate ? eventTemplate->GetTutorialsNames() : std::vector<std::string>();
}
