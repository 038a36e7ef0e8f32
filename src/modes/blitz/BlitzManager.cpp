/*
 * Works out the current weekly period from the configured boundaries, notices when it changes, and
 * keeps the player's record for each period in the save. RefreshPeriod only computes start and
 * end; TryRefreshPeriod compares them with the clock and with the time of the last check, which is
 * stored with the user, and raises the event on a change. Setters go through Store, which creates
 * the record and asks for a save, while getters read a copy. Old records are pruned at start-up
 * and when a period has passed.
 */
#include "modes/blitz/BlitzManager.h"

#include <fmt/format.h>

#include "economy/SavedModels.h"
#include "economy/conditions/RegisterFeature.h"
#include "foundation/startup/GameManager.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "foundation/time/TimeUtil.h"
#include "modes/common/Pruning.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "ui/features/FeatureLockHelper.h"

REGISTER_FEATURE(BlitzManager)

static constexpr int64_t RECORD_LIFETIME = 4 * TimeUtil::SECONDS_PER_WEEK;  // from the period's start

// --- start-up

void BlitzManager::OnCreate() {
  // A jump in time is checked at once instead of at the next paced look.
  TimeManager::timeTravelEvent.Add(*this, [this] {
    if (initialized) TryRefreshPeriod();
  });
}

void BlitzManager::BuildState() {
  TryPrune();
  // The period has to be known before TryRefreshPeriod. That call stores the new check time even
  // if the period is invalid, and the sign that a boundary was crossed since the last session
  // would be lost.
  RefreshPeriod();
  TryRefreshPeriod();
  FeatureLockHelper::RefreshFeatureLockState(FEATURE_LOCK_NAME);
}

// --- configuration

std::map<int, Rewards> BlitzManager::GetMilestoneRewards() const {
  if (!GetConfig()) return {};
  return m_config->milestoneRewards;
}

// --- the current period

void BlitzManager::OnFrame() {
  if (initialized && m_pace.IsDue()) TryRefreshPeriod();
}

int64_t BlitzManager::GetTimeRemainingUntilPeriodExpiration() const {
  return TimeHelper::GetTimeRemainingUntilEvent(m_currentPeriodEndTime);
}

/// From the latest boundary to the next. In the very second of a boundary, that is both.
void BlitzManager::RefreshPeriod() {
  m_currentPeriodStartTime = 0;
  m_currentPeriodStartDay = DayOfWeek::Sunday;
  m_currentPeriodEndTime = NO_END;
  if (!GetConfig()) return;

  // The latest start and the earliest end win. With boundaries on days 1 and 4 of the week, day 5
  // lies in the period from day 4 to day 1 of the next week.
  for (const TimeSpan boundary : m_config->periodTimes) {
    // Floor and the double remainder also bring a boundary outside the week into it. Minus 6 hours
    // is -0.25 days, so days is -1, the weekday 6 and the time of day 18:00.
    const int days = int(std::floor(boundary.TotalDays()));
    const auto weekday = DayOfWeek((days % 7 + 7) % 7);
    const TimeSpan timeOfDay = boundary - TimeSpan::Days(days);

    if (const int64_t start = TimeHelper::GetWeeklyStartServerTime(weekday, timeOfDay);
        start > m_currentPeriodStartTime) {
      m_currentPeriodStartTime = start;
      m_currentPeriodStartDay = weekday;
    }
    const int64_t end = TimeHelper::GetWeeklyEndServerTime(weekday, timeOfDay);
    if (m_currentPeriodEndTime == NO_END || end < m_currentPeriodEndTime) m_currentPeriodEndTime = end;
  }
}

void BlitzManager::TryRefreshPeriod() {
  // The last check must be read before the next line overwrites it.
  const int64_t now = TimeManager::instance().GetServerTime(), lastCheck = GetUpdateTimer();
  SetUpdateTimer(now);
  if (m_currentPeriodStartTime < 1 || m_currentPeriodEndTime < 1 || m_currentPeriodEndTime == NO_END)
    return Log::Warning("Cannot refresh period; currentPeriodStartTime or currentPeriodEndTime are invalid.",
                        this);
  // Without an earlier check there is nothing to compare with, so no change is announced.
  if (lastCheck < 1) return;

  // The first test catches a boundary crossed while the game was closed, as BuildState has already
  // computed the new period; the second catches one crossed during play. For a period from 1000 to
  // 2000, a check at 2000 moves on, and the next one finds a last check of 2000 that is not before
  // the new start, so the event comes once.
  const bool hasMovedOn = lastCheck < m_currentPeriodStartTime || now >= m_currentPeriodEndTime;
  const bool wasSetBack = now < m_currentPeriodStartTime;
  if (!hasMovedOn && !wasSetBack) return;

  RefreshPeriod();
  // A clock set back also refreshes and announces the period, but doesn't prune.
  if (hasMovedOn) TryPrune();
  periodModifiedEvent();
}

int64_t BlitzManager::GetUpdateTimer() const {
  return UserManager::instance().GetTimer(UPDATE_TIMER_KEY);
}

void BlitzManager::SetUpdateTimer(int64_t value) {
  // Stored about once a second, so it doesn't ask for a save of its own.
  UserManager::instance().SetTimer(UPDATE_TIMER_KEY, value, /*saveUser=*/false);
}

// --- the player's records

BlitzManager::Periods* BlitzManager::GetPeriods() const {
  if (const auto user = UserManager::instance().GetUser()) return &user->blitzPeriods;
  Log::Warning("Cannot get periods; user is null.", this);
  return nullptr;
}

std::shared_ptr<BlitzPeriodModel> BlitzManager::GetPeriod(int64_t periodStartTime, bool createIfEmpty) const {
  Periods* periods = GetPeriods();
  if (!periods) Log::Warning("Cannot get period; periods is null.", this);
  return SavedModels::Find(periods, periodStartTime, createIfEmpty);
}

BlitzPeriodModel BlitzManager::Peek(int64_t periodStartTime) const {
  // Reading must not create a record, or merely showing a period would add one to the save.
  const auto period = GetPeriod(periodStartTime, /*createIfEmpty=*/false);
  return period ? *period : BlitzPeriodModel();
}

template <class T>
void BlitzManager::Store(int64_t periodStartTime, T BlitzPeriodModel::*field, T value, const char* what) {
  const auto period = GetPeriod(periodStartTime, /*createIfEmpty=*/true);
  if (!period) return Log::Warning(fmt::format("Cannot set {}; periodModel is null.", what), this);

  *period.*field = std::move(value);
  SessionManager::instance().SaveUser();
}

void BlitzManager::SetHighLevel(int64_t periodStartTime, int value) {
  Store(periodStartTime, &BlitzPeriodModel::highLevel, value, "high level");
}

void BlitzManager::SetTotalScore(int64_t periodStartTime, int value) {
  Store(periodStartTime, &BlitzPeriodModel::totalScore, value, "high score");
}

void BlitzManager::SetLeaderboardName(int64_t periodStartTime, std::string name) {
  Store(periodStartTime, &BlitzPeriodModel::leaderboardName, std::move(name), "leaderboard name");
}

void BlitzManager::ResetPeriod(int64_t periodStartTime) {
  // Only level and score are cleared; the record stays, with its leaderboard name and granted
  // reward.
  SetHighLevel(periodStartTime, 0);
  SetTotalScore(periodStartTime, 0);
}

bool BlitzManager::TryPrune() {
  Periods* periods = GetPeriods();
  if (!periods) return false;

  // The keys are copied first because the loop below erases from the container.
  std::vector<int64_t> startTimes;
  for (const auto& [startTime, period] : *periods) startTimes.push_back(startTime);
  const int64_t cutoff =
      GetPruningCutoff(startTimes, TimeManager::instance().GetServerTime() - RECORD_LIFETIME);

  bool pruned = false;
  for (const int64_t startTime : startTimes) {
    if (startTime >= cutoff) continue;
    periods->erase(startTime);
    Log::Info(fmt::format("Pruned Blitz period {}", startTime), this);
    pruned = true;
  }
  if (!pruned) return false;

  // Pruning during start-up may come before the game is ready; the removal then stays in memory
  // without a save being asked for here.
  if (GameManager::IsReady()) SessionManager::instance().SaveUser();
  return true;
}
