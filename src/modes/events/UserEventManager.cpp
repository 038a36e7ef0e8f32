/*
 * Keeps the calendar of user events and decides which one is activated: a running event, else the
 * next to start, else the last that ended. PreInitialize reads the config into a map by schedule
 * name and makes a first choice; Initialize settles it, tells the listeners and prunes old
 * progress. OnFrame then looks for a successor and announces a swap. A saved flag tells whether
 * the activated event was played, and TrySetNextScheduledEvent clears it with each change.
 */
#include "modes/events/UserEventManager.h"

#include "economy/Entries.h"
#include "economy/SavedModels.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/time/TimeManager.h"
#include "modes/common/Pruning.h"
#include "save/user/UserModel.h"
#include "ui/features/FeatureLockHelper.h"

REGISTER_TYPE(UserEventManager)

using Schedule = UserEventManager::Schedule;

Routine UserEventManager::PreInitialize() {
  m_scheduleConfigsByName.clear();
  // The config may be missing; then no schedules are added and IsEnabled() is false.
  config = ConfigManager::instance().GetConfig<UserEventsConfig>("config", "UserEventsConfig",
                                                                 /*suppressError=*/true);
  co_await NextFrame();

  for (const Schedule& schedule : GetScheduleConfigs()) AddSchedule(schedule);
  // As long as initialized is false, this cannot choose an ended event; Initialize makes up for
  // that.
  m_activatedSchedule = ChooseSchedule();
}

void UserEventManager::AddSchedule(const Schedule& schedule) {
  // try_emplace leaves an existing entry alone, so of two schedules with the same name the earlier
  // one in the config stays.
  if (schedule && !m_scheduleConfigsByName.try_emplace(schedule->name, schedule).second)
    Log::Warning("Cannot add scheduled event; " + schedule->name + " is duplicated", this);
}

Routine UserEventManager::Initialize() {
  if (IsAlreadyInitialized()) co_return;
  FeatureLockHelper::RefreshFeatureLockState(FEATURE_LOCK_NAME);
  initialized = true;  // before the listeners hear of it, who ask about the calendar
  // Ended events count from here on, since initialized is set. A choice that differs from the one
  // in PreInitialize clears the played flag; if it is the same, the next step has to check the
  // flag.
  TrySetNextScheduledEvent();
  ForgetPlayOfEarlierEvent();
  onEventScheduleExpiration(m_activatedSchedule);
  PruneUserEventModels();
}

Routine UserEventManager::Reset(bool initialize) {
  initialized = false;
  // With initialize set, the calendar stays as it was read and only Initialize runs again;
  // otherwise the config is read anew and the manager stays uninitialised.
  return initialize ? Initialize() : PreInitialize();
}

void UserEventManager::OnFrame() {
  if (!m_pace.IsDue() || !TrySetNextScheduledEvent()) return;
  onEventScheduleExpiration(m_activatedSchedule);
  onEventScheduleSwap();
}

std::shared_ptr<UserEventsConfig> UserEventManager::Getconfig() const {
  if (!config) Log::Warning("Cannot get UserEventsConfig; config is not set", this);
  return config;
}

bool UserEventManager::IsEnabled() const {
  return config && PrerequisiteHelper::CheckPrerequisites(config->prereqs);
}

// --- the calendar

std::vector<Schedule> UserEventManager::GetScheduleConfigs() const {
  return config ? config->schedules : std::vector<Schedule>();
}

Schedule UserEventManager::GetScheduleConfig(const std::string& scheduleName) const {
  const auto refuse = [this](const std::string& warning) {
    Log::Warning(warning, this);
    return nullptr;
  };
  if (scheduleName.empty()) return refuse("Cannot get UserEventScheduleConfig, scheduleName is not set");
  if (!config) return refuse("UserEventManager schedule configs are null.");
  const Schedule schedule = Entries::Find(m_scheduleConfigsByName, scheduleName);
  return schedule ? schedule : refuse("Cannot find user event schedule config for " + scheduleName + ".");
}

/// Of those that are at least a second away.
Schedule UserEventManager::FindNearest(int64_t (*secondsAway)(const UserEventScheduleConfig&)) const {
  if (!IsEnabled()) return nullptr;
  Schedule nearest;
  // For the seconds 90, -20 and 30 the result is the schedule at 30: anything below 1 is skipped,
  // and in a tie the first in the map stays.
  int64_t least = INT64_MAX;
  for (const auto& [name, schedule] : m_scheduleConfigsByName) {
    const int64_t seconds = secondsAway(*schedule);
    if (seconds < 1 || seconds >= least) continue;
    nearest = schedule;
    least = seconds;
  }
  return nearest;
}

Schedule UserEventManager::GetNextEventScheduledToStart() const {
  return FindNearest([](const auto& schedule) { return schedule.GetTimeLeftToStart(); });
}

Schedule UserEventManager::GetNextEventScheduledToEnd() const {
  return FindNearest([](const auto& schedule) { return schedule.GetTimeLeftToEnd(); });
}

Schedule UserEventManager::GetLastExpiredScheduleConfig() const {
  if (!initialized) return nullptr;
  // An event that has not ended gives 0, which FindNearest skips. Of two that ended 300 and 4000
  // seconds ago, the former is returned.
  return FindNearest(
      [](const auto& schedule) { return schedule.HasEnded() ? schedule.GetTimeSinceEnded() : 0; });
}

std::vector<Schedule> UserEventManager::GetExpiredScheduleConfigs() const {
  std::vector<Schedule> schedules = Entries::Values(m_scheduleConfigsByName);
  std::erase_if(schedules, [](const Schedule& schedule) { return !schedule->HasEnded(); });
  return schedules;
}

// --- what can be played

bool UserEventManager::IsEventEligible(const Schedule& schedule) {
  // Null is not eligible, so CanActivateEvent can pass on a failed lookup as it is.
  return schedule && schedule->IsActive() && schedule->IsEnabled();
}

bool UserEventManager::CanActivateEvent(const std::string& scheduleName) const {
  return IsEventEligible(GetScheduleConfig(scheduleName));
}

Schedule UserEventManager::GetEligibleScheduleConfig() const {
  for (const auto& [name, schedule] : m_scheduleConfigsByName)
    if (IsEventEligible(schedule)) return schedule;
  return nullptr;
}

std::string UserEventManager::GetEligibleScheduleName() const {
  const Schedule schedule = GetEligibleScheduleConfig();
  return schedule ? schedule->name : "";
}

std::string UserEventManager::GetEligibleEventTemplateFileName() const {
  const Schedule schedule = GetEligibleScheduleConfig();
  return schedule ? schedule->templateFile : "";
}

// --- the activated schedule

std::string UserEventManager::GetActivatedScheduleName() const {
  return m_activatedSchedule ? m_activatedSchedule->name : "";
}

std::string UserEventManager::GetActivatedTemplateTheme() const {
  return m_activatedSchedule ? m_activatedSchedule->GetTemplateTheme() : "";
}

void UserEventManager::AddActivatedEventToContext(ValueMap& context) const {
  if (!HasActivatedEvent()) return;
  context["eventScheduleName"] = m_activatedSchedule->name;
  context["eventTemplateName"] = m_activatedSchedule->GetId();
}

Schedule UserEventManager::ChooseSchedule() const {
  if (Schedule running = GetEligibleScheduleConfig()) return running;
  if (Schedule next = GetNextEventScheduledToStart()) return next;
  return GetLastExpiredScheduleConfig();
}

bool UserEventManager::TrySetNextScheduledEvent() {
  if (HasActivatedEvent()) return false;
  const Schedule candidate = ChooseSchedule();
  // Compared by name, so that the same event is not announced as a swap and does not lose its
  // played flag. Without a candidate the present schedule stays.
  if (!candidate || (m_activatedSchedule && m_activatedSchedule->name == candidate->name)) return false;

  m_activatedSchedule = candidate;
  // The flag names no event, so it must not carry over to the new one.
  SetEventPlayedFlag(false);
  return true;
}

// --- the player's progress

UserModel::Models<UserEventModel>* UserEventManager::GetUserEventModels() const {
  return SavedModels::GetField(&UserModel::userEvents);
}

std::shared_ptr<UserEventModel> UserEventManager::GetUserEventModel(const std::string& eventScheduleName,
                                                                    bool createIfEmpty) const {
  if (!eventScheduleName.empty())
    return SavedModels::Find(GetUserEventModels(), eventScheduleName, createIfEmpty);
  Log::Warning("Cannot get user event model, eventScheduleName is not set", this);
  return nullptr;
}

std::shared_ptr<UserEventModel> UserEventManager::GetLevelModelHolder(const std::string& eventScheduleName,
                                                                      bool createIfEmpty) const {
  // The result is the same model that GetUserEventModel gives; only the warning for an empty name
  // differs.
  if (!eventScheduleName.empty()) return GetUserEventModel(eventScheduleName, createIfEmpty);
  Log::Warning("Cannot get user event level model, eventScheduleName is not set", this);
  return nullptr;
}

/// One that the calendar lacks may be that of another device, whose calendar is newer. They stand in the
/// order in which they were begun: so it goes with those that came after it.
void UserEventManager::PruneUserEventModels() {
  auto* models = GetUserEventModels();
  if (!models || !config) return;

  std::vector<int64_t> ends;
  for (const auto& [name, model] : *models)
    if (const Schedule schedule = Entries::Find(m_scheduleConfigsByName, name))
      ends.push_back(schedule->GetEndTimestamp());
  // The limit passed on is one second later than the prune period alone would give: at a server
  // time of 1000 with a period of 100 it is 901, so an end at 900 lies before it.
  const int64_t cutoff =
      GetPruningCutoff(ends, TimeManager::instance().GetServerTime() - config->prunePeriod + 1);

  std::vector<std::string> unneeded, old;
  // Each outdated event that the calendar knows takes along all unneeded ones before it. For
  // outdated A, unknown X, outdated B and unknown Y, the list becomes A, X, B, and Y is kept
  // because nothing outdated follows it.
  for (const auto& [name, model] : *models) {
    const Schedule schedule = Entries::Find(m_scheduleConfigsByName, name);
    if (schedule && (!schedule->HasEnded() || schedule->GetEndTimestamp() >= cutoff)) continue;
    unneeded.push_back(name);
    if (schedule) old = unneeded;
  }
  // Erased only now, because the loop above must not change the container that it walks.
  for (const std::string& name : old) models->erase(name);
}

bool UserEventManager::GetEventPlayedFlag() const {
  return UserManager::instance().GetFlag(ACTIVE_EVENT_PLAYED);
}

/// The flag may tell of an event that gave way while the game was not running.
void UserEventManager::ForgetPlayOfEarlierEvent() {
  if (!m_activatedSchedule || !GetEventPlayedFlag()) return;
  // Looked up without creating, because a new model would pass for a sign that the event was
  // played.
  if (!GetUserEventModel(m_activatedSchedule->name, /*createIfEmpty=*/false)) SetEventPlayedFlag(false);
}

void UserEventManager::SetEventPlayedFlag(bool value) {
  UserManager::instance().SetFlag(ACTIVE_EVENT_PLAYED, value);
}
