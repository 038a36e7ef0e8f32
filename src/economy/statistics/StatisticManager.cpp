/*
 * Keeps the counts of each statistic in the player save and clears the day's and the week's when
 * the server time passes their boundaries. Changes are written to the StatisticModel first, then
 * announced through statisticModifiedEvent, and only then is a save asked for. BuildState and the
 * paced OnFrame both lead to CheckCalendar, which compares the time of the last look with the next
 * boundary. That time is kept as a user timer, which is how a boundary missed while the game was
 * closed is noticed later.
 */
#include "economy/statistics/StatisticManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/Amounts.h"
#include "economy/SavedModels.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/statistics/StatisticModel.h"
#include "engine/core/Log.h"
#include "foundation/startup/GameManager.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "foundation/time/TimeUtil.h"
#include "foundation/util/EnumUtil.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"

REGISTER_TYPE(StatisticsConfig)
REGISTER_FEATURE(StatisticManager)

using TimeUtil::SECONDS_PER_DAY, TimeUtil::SECONDS_PER_WEEK;

namespace {

int64_t Now() {
  return TimeManager::instance().GetServerTime();
}

/// In the very second of a boundary the calendar still names that one, which has been dealt with.
int64_t AfterNow(int64_t boundary, int64_t period) {
  // With a period of 86400, a boundary of 1000 stays 1000 at 999 but becomes 87400 at 1000.
  // Without this step the boundary just handled would come back as the next one.
  return boundary > Now() ? boundary : boundary + period;
}

/// Either the game has run across the boundary, or it was closed during an earlier one.
bool IsResetDue(int64_t lastCheck, int64_t now, int64_t nextBoundary, int64_t period) {
  // No look has been recorded yet, so there is no earlier day or week to close.
  if (lastCheck < 1) return false;
  // Take a next boundary of 200000 and a period of 86400, so the one before was at 113600. A last
  // look at 110000 is 90000 away and means a reset at once. One at 150000 means a reset only when
  // now reaches 200000. One at exactly 113600 already counts as inside the current period.
  return nextBoundary - lastCheck > period || (lastCheck < nextBoundary && now >= nextBoundary);
}

}  // namespace

void StatisticManager::ReadConfig() {
  m_pace.Restart();
}

void StatisticManager::BuildState() {
  initialized = true;  // the calendar asks for statistics
  auto& time = TimeManager::instance();
  if (time.HasServerTime() && time.GetGlobalCreatedAtTime() < 1) time.SetGlobalCreatedAtTime(Now());
  // Zero makes CheckCalendar work out both boundaries afresh, so a changed reset day or time takes
  // effect on a rebuild.
  m_dailyResetTime = m_weeklyResetTime = 0;
  CheckCalendar();
}

void StatisticManager::OnFrame() {
  if (initialized && m_pace.IsDue()) CheckCalendar();
}

// --- counting

int StatisticManager::GetStatisticValue(const std::string& name, StatisticContext context) const {
  // Reading must not create an entry, so an unknown name simply gives 0.
  const auto statistic = GetStatistic(name, /*createIfEmpty=*/false);
  if (!statistic) return 0;
  if (const int* value = statistic->In(context)) return *value;
  Log::Warning(
      fmt::format("Unsupported context {}, unable to retrieve stat {}", EnumUtil::GetName(context), name),
      this);
  return 0;
}

auto StatisticManager::GetStatistics() const -> Statistics* {
  return SavedModels::GetField(&UserModel::statistics);
}

std::shared_ptr<StatisticModel> StatisticManager::GetStatistic(const std::string& name,
                                                               bool createIfEmpty) const {
  return SavedModels::Find(GetStatistics(), name, createIfEmpty);
}

void StatisticManager::ModifyStatistic(const std::string& name, int delta, bool saveUser,
                                       bool allowNegativeLevelDeltas) {
  if (name.empty()) return Log::Warning("Unable to modify saved stat, stat name is null or empty.", this);
  const auto statistic = GetStatistic(name, /*createIfEmpty=*/true);
  if (!statistic) return Log::Warning("Unable to get saved stat model for " + name + ".", this);
  // With negative deltas allowed, 0 passes too: it changes no count but still raises the event.
  if (delta <= 0 && !allowNegativeLevelDeltas)
    return Log::Warning(fmt::format("Delta ({}) for {} is <= 0.", delta, name), this);

  // The level count stops at 0: a level of 3 with a delta of -5 becomes 0, while the game, week
  // and day counts below keep their values.
  statistic->level = std::max(0, Amounts::Sum(statistic->level, delta));
  if (delta > 0)
    for (int* total : {&statistic->game, &statistic->week, &statistic->day})
      *total = Amounts::Sum(*total, delta);
  // Handlers read the new counts here, and whatever they change in turn is in place before the
  // save is asked for.
  statisticModifiedEvent(name);
  OnChanged(saveUser);
}

void StatisticManager::IncrementStatistic(const std::string& name, bool saveUser) {
  ModifyStatistic(name, 1, saveUser);
}

void StatisticManager::SetStatisticValue(const std::string& name, int value, StatisticContext context,
                                         bool saveUser, bool triggerEvent) {
  const auto statistic = GetStatistic(name, /*createIfEmpty=*/true);
  if (!statistic) return;

  // The value is stored as given, without the floor at 0 that ModifyStatistic puts under the level
  // count.
  if (int* stored = statistic->In(context))
    *stored = value;
  else
    Log::Warning("Cannot set statistic value; unsupported context " + EnumUtil::GetName(context) + ".", this);
  if (triggerEvent) statisticModifiedEvent(name);
  OnChanged(saveUser);
}

void StatisticManager::SetAllStatisticsContexts(const std::string& name, int value, bool saveUser) {
  using enum StatisticContext;
  // These three writes are silent and unsaved. The Level write after them raises the one event and
  // asks for the one save, so listeners never see a half-set statistic.
  for (const StatisticContext context : {Game, Week, Day})
    SetStatisticValue(name, value, context, /*saveUser=*/false, /*triggerEvent=*/false);
  SetStatisticValue(name, value, Level, saveUser, /*triggerEvent=*/true);
}

void StatisticManager::ResetStatistic(const std::string& name, bool saveUser) {
  if (name.empty()) return Log::Warning("Cannot reset saved stat; stat name is null or empty.", this);
  const auto statistic = GetStatistic(name, /*createIfEmpty=*/false);
  if (!statistic) return;

  statistic->Reset();
  statisticModifiedEvent(name);
  OnChanged(saveUser);
}

// The context must be one that In maps to a count, because its result is dereferenced unchecked.
// The wrappers in the header pass Day, Week and Level, which all qualify.
void StatisticManager::ResetContext(StatisticContext context, bool saveUser) {
  Statistics* statistics = GetStatistics();
  if (!statistics) return;

  // Listeners hear of it only afterwards: what they count meanwhile belongs to the new day, week or level.
  std::vector<std::string> names;
  // The names are copied out because a handler may add statistics, which must not happen to the
  // map while it is being walked.
  for (const auto& [name, statistic] : *statistics) {
    if (!statistic) continue;
    *statistic->In(context) = 0;
    names.push_back(name);
  }
  for (const std::string& name : names) statisticModifiedEvent(name);
  OnChanged(saveUser);
}

void StatisticManager::OnChanged(bool saveUser) {
  if (saveUser) SessionManager::instance().SaveUser();
}

// --- days and weeks

void StatisticManager::CheckCalendar() {
  // Until there is a server time the boundaries and timers stay untouched, and a later look starts
  // from here again.
  if (!TimeManager::instance().HasServerTime()) return;
  // The boundary has to be known before the reset check, which measures the last look against it.
  if (m_dailyResetTime < 1) m_dailyResetTime = FindNextDay();
  TryResetDailyStatistics();
  if (m_weeklyResetTime < 1) m_weeklyResetTime = FindNextWeek();
  TryResetWeeklyStatistics();
}

void StatisticManager::TryResetDailyStatistics() {
  // The time is read once, before any handler runs. Should a boundary pass meanwhile, the time
  // stored below still lies before it, and the next look finds more than a period in between and
  // resets again.
  const int64_t now = Now();
  if (IsResetDue(GetDailyUpdateTimer(), now, m_dailyResetTime, SECONDS_PER_DAY)) {
    // The counts are already 0 when the daily event is raised, but dailyResetTime() keeps its old
    // value until the handlers are done.
    ResetDayStatistics(/*saveUser=*/false);
    dailyStatisticsResetEvent();
    m_dailyResetTime = FindNextDay();
    // A reset found before the game is ready changes the counts without asking for a save.
    OnChanged(/*saveUser=*/GameManager::IsReady());
  }
  // Stored at every look, reset or not, and only after the check above has used the previous time.
  SetDailyUpdateTimer(now);
}

void StatisticManager::TryResetWeeklyStatistics() {
  const int64_t now = Now();
  // Follows the same steps as the daily reset, with its own timer and boundary, so on a day when
  // both are due the daily handlers run first.
  if (IsResetDue(GetWeekyUpdateTimer(), now, m_weeklyResetTime, SECONDS_PER_WEEK)) {
    ResetWeekStatistics(/*saveUser=*/false);
    weeklyStatisticsResetEvent();
    m_weeklyResetTime = FindNextWeek();
    OnChanged(/*saveUser=*/GameManager::IsReady());
  }
  SetWeeklyUpdateTimer(now);
}

int64_t StatisticManager::FindNextDay() const {
  return AfterNow(TimeHelper::GetDailyExpirationServerTime(GetDailyResetTimeSpan()), SECONDS_PER_DAY);
}

int64_t StatisticManager::FindNextWeek() const {
  return AfterNow(TimeHelper::GetWeeklyEndServerTime(GetWeeklyResetDay(), GetDailyResetTimeSpan()),
                  SECONDS_PER_WEEK);
}

int64_t StatisticManager::GetDailyUpdateTimer() const {
  return UserManager::instance().GetTimer(DAILY_UPDATE_TIMER_KEY);
}

void StatisticManager::SetDailyUpdateTimer(int64_t value) {
  UserManager::instance().SetTimer(DAILY_UPDATE_TIMER_KEY, value, /*saveUser=*/false);
}

int64_t StatisticManager::GetWeekyUpdateTimer() const {
  return UserManager::instance().GetTimer(WEEKLY_UPDATE_TIMER_KEY);
}

void StatisticManager::SetWeeklyUpdateTimer(int64_t value) {
  UserManager::instance().SetTimer(WEEKLY_UPDATE_TIMER_KEY, value, /*saveUser=*/false);
}

DayOfWeek StatisticManager::GetWeeklyResetDay() const {
  // Monday applies only without a config; a config that names no day keeps the Sunday of its own
  // default.
  return GetConfig() ? m_config->weeklyResetDay : DayOfWeek::Monday;
}

TimeSpan StatisticManager::GetDailyResetTimeSpan() const {
  return GetConfig() ? m_config->dailyResetTime : TimeHelper::MIDNIGHT;
}
