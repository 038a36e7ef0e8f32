/*
 * Keeps the best score of each event and posts scores to the event's own board and to the one for
 * all time. The current board takes its name from the activated schedule, so on an expiration the
 * name is refreshed before the rewards of expired events are tried. KeepScore stores a packed
 * score in the event model, apart from the run, and PostWhatBoardLacks unpacks it later, which
 * lets a score outlive the run that earned it.
 */
#include "modes/events/leaderboard/EventLeaderboardManager.h"

#include <algorithm>

#include "economy/conditions/RegisterFeature.h"
#include "economy/statistics/StatisticManager.h"
#include "modes/events/UserEventManager.h"
#include "modes/events/UserEventRewardsManager.h"
#include "modes/events/rage/UserEventRageModeHelper.h"

REGISTER_TYPE(EventLeaderboardConfig)
REGISTER_TYPE(EventLeaderboardScore)
REGISTER_FEATURE(EventLeaderboardManager)

static const UserEventManager::Schedule& ActivatedSchedule() {
  return UserEventManager::instance().activatedSchedule();
}

static int CountCellsOfAllEvents() {
  return StatisticManager::instance().GetStatisticValue(EventLeaderboardManager::MECHANIC_USED_STATISTIC);
}

void EventLeaderboardManager::OnCreate() {
  PeriodicLeaderboardManager::OnCreate();
  UserEventManager::onEventScheduleExpiration.Add(
      *this, [this](const UserEventManager::Schedule&) { OnEventExpiration(); });
}

void EventLeaderboardManager::OnEventExpiration() {
  if (!initialized) return;  // the start is still to come, and so is that of the rewards
  RefreshCurrentLeaderboardName();
  UserEventRewardsManager::instance().TryApplyExpiredEventsRewards();
}

std::string EventLeaderboardManager::FormCurrentLeaderboardName() const {
  if (!leaderboardNumberByDayOfWeek()) return CannotFormName("leaderboardNumberByDayOfWeek is null.");
  if (!UserEventManager::instance().initialized)
    return CannotFormName("UserEventManager is not initialized.");
  // Having no activated schedule is an ordinary case with an empty name, not a failure like the
  // two above.
  return ActivatedSchedule() ? ActivatedSchedule()->GetEventLeaderboardName() : "";
}

bool EventLeaderboardManager::IsUnlocked() const {
  return ActivatedSchedule() != nullptr;
}

bool EventLeaderboardManager::MayHavePosition() const {
  return UserEventRageModeHelper::HasWonALevel(ActivatedSchedule());
}

void EventLeaderboardManager::PostWhatCurrentBoardLacks() const {
  if (ActivatedSchedule() && ActivatedSchedule()->IsActive()) PostWhatBoardLacks(ActivatedSchedule());
}

void EventLeaderboardManager::KeepScore(const UserEventManager::Schedule& schedule) const {
  const auto event = UserEventManager::instance().GetUserEventModel(schedule->name, /*createIfEmpty=*/false);
  // ProgressIn never gives null, so only the event model needs a null check; a missing run reads
  // as no level completed.
  const auto run = UserEventRageModeHelper::ProgressIn(schedule);
  if (!event || run->totalLevelCompleted < 1) return;
  // Packed scores compare as plain integers, so a weaker later run can't lower what an earlier one
  // earned.
  event->bestScore =
      std::max(event->bestScore, EncryptScore(run->maxLevelReached, run->mechanicsCount).encryptedValue);
}

bool EventLeaderboardManager::PostWhatBoardLacks(const UserEventManager::Schedule& schedule) const {
  const auto event = UserEventManager::instance().GetUserEventModel(schedule->name, /*createIfEmpty=*/false);
  if (!event) return false;
  // Zero means that no score was kept yet, so it is taken from the run in the save. It stays 0 if
  // no level was completed.
  if (event->bestScore == 0) KeepScore(schedule);
  const EventLeaderboardScore best = DecryptScore(event->bestScore);
  // The second score has the same level but the cells of all events, as
  // UpdateAllTimeLeaderboardFromModel posts it.
  return PostWhatRowLacks(schedule->GetEventLeaderboardName(), best,
                          EncryptScore(best.GetDecryptedLevelValue(), CountCellsOfAllEvents()));
}

void EventLeaderboardManager::UpdateAllTimeLeaderboardFromModel() const {
  // GetRun gives null without a schedule as well as without a run, so nothing is posted in either
  // case and no run is created.
  if (const auto run = UserEventRageModeHelper::GetRun(ActivatedSchedule()))
    UpdateAllTimeLeaderboard(run->maxLevelReached, CountCellsOfAllEvents());
}

void EventLeaderboardManager::UpdateEventLeaderboardFromModel() {
  if (const auto run = UserEventRageModeHelper::GetRun(ActivatedSchedule()))
    UpdateEventLeaderboard(run->maxLevelReached, run->mechanicsCount);
}

void EventLeaderboardManager::UpdateEventLeaderboard(int levelValue, int scoreValue) {
  if (CanPost() && ActivatedSchedule()->IsActive())
    Post("periodic leaderboard", GetCurrentLeaderboardName(), levelValue, scoreValue);
}
