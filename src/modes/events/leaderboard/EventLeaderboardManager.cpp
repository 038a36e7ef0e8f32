#include "modes/events/leaderboard/EventLeaderboardManager.h"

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

bool EventLeaderboardManager::PostWhatBoardLacks(const UserEventManager::Schedule& schedule) const {
  const auto run = UserEventRageModeHelper::ProgressIn(schedule);
  const std::string board = schedule->GetEventLeaderboardName();
  const int postedLevel = DecryptProgressValue(GetOwnRow(board).get());
  return run->totalLevelCompleted > 0 && (run->maxLevelReached > postedLevel || !schedule->HasEnded()) &&
         PostWhatRowLacks(board, run->maxLevelReached, run->mechanicsCount);
}

void EventLeaderboardManager::UpdateAllTimeLeaderboardFromModel() const {
  if (const auto run = UserEventRageModeHelper::GetRun(ActivatedSchedule()))
    UpdateAllTimeLeaderboard(run->maxLevelReached, StatisticManager::instance().GetStatisticValue(
                                                       MECHANIC_USED_STATISTIC, StatisticContext::Game));
}

void EventLeaderboardManager::UpdateEventLeaderboardFromModel() {
  if (const auto run = UserEventRageModeHelper::GetRun(ActivatedSchedule()))
    UpdateEventLeaderboard(run->maxLevelReached, run->mechanicsCount);
}

void EventLeaderboardManager::UpdateEventLeaderboard(int levelValue, int scoreValue) {
  if (CanPost() && ActivatedSchedule()->IsActive())
    Post("periodic leaderboard", GetCurrentLeaderboardName(), levelValue, scoreValue);
}
