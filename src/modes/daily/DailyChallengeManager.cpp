/*
 * Keeps the player's record of the daily challenge inside the saved user, and serves the mode's
 * settings with fallbacks for when there is no configuration. A date leads through year and month
 * to a day model: getters look it up without creating anything, while setters create what is
 * missing, change it and queue a save, and those for progress also raise an event. BuildState
 * prunes old months before it refreshes the feature's lock. A confirmed replay checks the cost,
 * clears the day and then deducts. The level in progress is stored apart from the days.
 */
#include "modes/daily/DailyChallengeManager.h"

#include <fmt/format.h>

#include "economy/SavedModels.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/costs/ResourceCost.h"
#include "economy/energy/EnergyCost.h"
#include "economy/energy/EnergyManager.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeUtil.h"
#include "modes/common/Pruning.h"
#include "modes/daily/calendar/DailyChallengeMonthModel.h"
#include "modes/daily/calendar/DailyChallengesConfig.h"
#include "modes/daily/level/DailyChallengeLevelModel.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/session/SessionManager.h"
#include "save/user/UserModel.h"
#include "shop/core/ShopManager.h"
#include "ui/features/FeatureLockHelper.h"

REGISTER_FEATURE(DailyChallengeManager)

namespace {

// Gives consecutive months consecutive numbers, also across a year's end: December 2024 is 24300
// and January 2025 is 24301.
int64_t CountMonths(int year, int month) {
  return int64_t(year) * 12 + month;
}

/// Whether any was removed.
bool PruneMonths(int year, DailyChallengeManager::Months& months, int64_t cutoff) {
  const size_t before = months.size();
  // Walks over a copy, because erasing from the map being walked would upset the loop. An entry
  // without a model goes whatever its age, and without a log line.
  for (const auto& [month, model] : DailyChallengeManager::Months(months)) {
    if (model && CountMonths(year, month) >= cutoff) continue;
    if (model) Log::Info(fmt::format("Pruned Daily Challenge month {}-{}", year, month));
    months.erase(month);
  }
  return months.size() < before;
}

}  // namespace

void DailyChallengeManager::BuildState() {
  TryPrune();
  initialized = true;  // the lock asks whether the feature is ready
  FeatureLockHelper::RefreshFeatureLockState(FEATURE);
}

// --- the configuration

template <class T>
T DailyChallengeManager::GetSetting(T DailyChallengesConfig::*setting, T fallback) const {
  // The fallback is the type's empty value unless the caller names one: 0 for numbers, null for
  // the shared pointers.
  return GetConfig() ? *m_config.*setting : fallback;
}

int DailyChallengeManager::GetNumLevels() const {
  return GetConfig() ? int(m_config->levels.size()) : 0;
}

std::shared_ptr<DailyChallengeLevelConfig> DailyChallengeManager::GetLevelConfig(int level) const {
  return GetConfig() ? m_config->GetLevelConfig(level) : nullptr;
}

int DailyChallengeManager::GetMiniumWordCountMultiplier() const {
  // A factor of 1 changes nothing, whereas the default of 0 would wipe out whatever is multiplied
  // by it.
  return GetSetting(&DailyChallengesConfig::minimumWordCountMultiplier, 1);
}

int DailyChallengeManager::GetBasePointsPerExtraMove() const {
  return GetSetting(&DailyChallengesConfig::basePointsPerExtraMove);
}

int DailyChallengeManager::GetAdditionalPointsPerExtraMove() const {
  return GetSetting(&DailyChallengesConfig::additionalPointsPerExtraMove);
}

std::shared_ptr<AmountCostConfig> DailyChallengeManager::GetMoveAmountCostConfig() const {
  return GetSetting(&DailyChallengesConfig::moveAmountCost);
}

std::shared_ptr<ICost> DailyChallengeManager::GetReplayCost() const {
  return GetSetting(&DailyChallengesConfig::replayCost);
}

TimeSpan DailyChallengeManager::GetLocalNotificationTimeSpan() const {
  return GetSetting(&DailyChallengesConfig::localNotificationTime);
}

int64_t DailyChallengeManager::GetDailyExpirationServerTime() {
  return TimeHelper::GetDailyExpirationServerTime(TimeHelper::MIDNIGHT);
}

int64_t DailyChallengeManager::GetTimeRemainingUntilDailyExpiration() {
  return TimeHelper::GetTimeRemainingUntilEvent(GetDailyExpirationServerTime());
}

// --- the calendar

auto DailyChallengeManager::GetYears() const -> Years* {
  // Points into the saved user itself, so a change made through it needs no copying back, only a
  // save.
  Years* years = SavedModels::GetField(&UserModel::dailyChallengeProgress);
  if (!years) Log::Warning("Cannot get years; user is null.", this);
  return years;
}

std::shared_ptr<DailyChallengeDayModel> DailyChallengeManager::GetDay(DateTime date,
                                                                      bool createIfEmpty) const {
  Years* years = GetYears();
  // A mere lookup has to stop here when the year is missing, since the [] below would add an empty
  // one to the save.
  if (!years || (!createIfEmpty && !years->contains(date.Year()))) return nullptr;
  const auto month = SavedModels::Find(&(*years)[date.Year()], date.Month(), createIfEmpty);
  return month ? SavedModels::Find(&month->days, date.Day(), createIfEmpty) : nullptr;
}

// The common start of the setters. On null they leave at once, so nothing is saved and no event is
// raised; `what` completes the warning.
std::shared_ptr<DailyChallengeDayModel> DailyChallengeManager::GetDayToSet(DateTime date,
                                                                           const char* what) const {
  auto day = GetDay(date, /*createIfEmpty=*/true);
  if (!day) Log::Warning(fmt::format("Cannot set {}; monthModel is null.", what), this);
  return day;
}

void DailyChallengeManager::OnChanged() {
  SessionManager::instance().SaveUser();
}

int DailyChallengeManager::GetProgressForDay(DateTime date) const {
  const auto day = GetDay(date, /*createIfEmpty=*/false);
  // A negative stored progress reads as 0, as does a day without a record.
  return day ? std::max(0, day->progress) : 0;
}

void DailyChallengeManager::SetProgressForDay(DateTime date, int progress) {
  const auto day = GetDayToSet(date, "progress for day");
  if (!day) return;
  day->progress = progress;
  // The maximum only rises here: after a best of 5, a progress of 2 leaves it at 5.
  day->maxProgress = std::max(day->maxProgress, progress);
  OnChanged();
  // Comes last, so that listeners who read the day back find the new values.
  progressModifiedEvent(date.Date());
}

int DailyChallengeManager::GetMaxProgressForDay(DateTime date) const {
  const auto day = GetDay(date, /*createIfEmpty=*/false);
  return day ? day->maxProgress : 0;
}

void DailyChallengeManager::SetMaxProgressForDay(DateTime date, int maxProgress) {
  const auto day = GetDayToSet(date, "max progress for day");
  if (!day) return;
  // Unlike SetProgressForDay this can also lower the maximum, which ResetDay relies on.
  day->maxProgress = maxProgress;
  OnChanged();
  maxProgressModifiedEvent(date.Date());
}

int DailyChallengeManager::GetScoreForLevel(DateTime date, int level) const {
  const auto day = GetDay(date, /*createIfEmpty=*/false);
  return day ? day->GetScore(level) : 0;
}

void DailyChallengeManager::SetScoreForLevel(DateTime date, int level, int score) {
  const auto day = GetDayToSet(date, "score for level");
  if (!day) return;
  day->SetScore(level, score);
  OnChanged();
}

int DailyChallengeManager::GetTotalScoreForDay(DateTime date) const {
  const auto day = GetDay(date, /*createIfEmpty=*/false);
  return day ? day->GetTotalScore() : 0;
}

void DailyChallengeManager::ResetDay(DateTime date) {
  // Setting the progress to 0 leaves the maximum as it was, so that needs a call of its own. Both
  // go through the setters, so their events are raised, and a day without a record gets one.
  SetProgressForDay(date, 0);
  SetMaxProgressForDay(date, 0);
  for (int level = 1; level <= GetNumLevels(); ++level) SetScoreForLevel(date, level, 0);
}

bool DailyChallengeManager::TryPrune() {
  Years* years = GetYears();
  if (!years || years->empty()) return false;

  const DateTime now = TimeHelper::GetStudioDateTime();
  std::vector<int64_t> recorded;
  for (const auto& [year, months] : *years)
    for (const auto& [month, model] : months) recorded.push_back(CountMonths(year, month));
  // In March 2025, which is month 24303, the number passed in is 24303 - 3 + 1 = 24301, so that
  // January, February and March stay.
  const int64_t cutoff = GetPruningCutoff(recorded, CountMonths(now.Year(), now.Month()) - MONTHS_KEPT + 1);

  bool pruned = false;
  // Collected first and erased after the loop, which must not lose entries of the map it is
  // walking.
  std::vector<int> emptyYears;
  for (auto& [year, months] : *years) {
    // With |= the call is made for every year, even after an earlier one has lost a month.
    pruned |= PruneMonths(year, months, cutoff);
    if (months.empty()) emptyYears.push_back(year);
  }
  for (const int year : emptyYears) years->erase(year);

  // A year that held no months to begin with sets no `pruned`, but its removal has to be saved
  // too.
  if (!pruned && emptyYears.empty()) return false;
  OnChanged();
  return true;
}

// --- playing a day again

void DailyChallengeManager::OnReplayDayConfirmation(DateTime date) {
  const auto cost = GetReplayCost();
  if (!cost) return Log::Warning("Cannot replay day; replayCost is null.", this);
  // Asked before anything changes, so a player who cannot pay keeps the day's progress and scores.
  if (!cost->Check(1)) return OnReplayTooDear(*cost);

  Quorvane::EconomyAnalyticsEvent row;
  row.type = "DailyChallengeReplayDay";
  row.context = ValueMap{{"date", TimeUtil::FormatDate(date)}};
  ReplayDay(date);
  // Check has passed above, so the deduction skips its own; the analytics row records what it
  // returns.
  row.AddCost(cost->TryDeduct(1, /*skipCheck=*/true));
  Quorvane::AnalyticsHelper::TrackEvent(row);
}

void DailyChallengeManager::OnReplayTooDear(const ICost& cost) const {
  // Lack of energy leads to the refill dialog without a warning. Other costs are logged, and of
  // these only a resource cost also opens something for the player; the rest end with the warning.
  if (const auto* energyCost = dynamic_cast<const EnergyCost*>(&cost))
    return EnergyManager::instance().DisplayRefillConfirmationDialog(energyCost->energyName, REPLAY_DAY);
  Log::Warning("Cannot replay day; cannot afford cost.", this);
  if (const auto* resourceCost = dynamic_cast<const ResourceCost*>(&cost))
    ShopManager::instance().DisplayNotEnoughResources(*resourceCost, REPLAY_DAY, FEATURE);
}

void DailyChallengeManager::ReplayDay(DateTime date) {
  // Written directly and not through SetProgressForDay, so progressModifiedEvent stays silent and
  // listeners get replayDayEvent alone. The maximum progress survives, which sets a replay apart
  // from ResetDay. A day without a record gets none, yet the event is still raised.
  if (const auto day = GetDay(date, /*createIfEmpty=*/false)) {
    day->progress = 0;
    day->scores.clear();
  }
  OnChanged();
  replayDayEvent(date.Date());
}

// --- the level in progress

std::shared_ptr<DailyChallengeLevelModel> DailyChallengeManager::GetSavedLevel() const {
  // Null has two meanings here: no user, which is logged, or no level in progress, which is not.
  const auto* saved = SavedModels::GetField(&UserModel::dailyChallengeLevel);
  if (!saved) Log::Warning("Cannot get saved level; user is null.", this);
  return saved ? *saved : nullptr;
}

void DailyChallengeManager::SetSavedLevel(std::shared_ptr<DailyChallengeLevelModel> levelModel,
                                          bool saveUser) {
  auto* saved = SavedModels::GetField(&UserModel::dailyChallengeLevel);
  if (!saved) return Log::Warning("Cannot set saved level; user is null.", this);
  *saved = std::move(levelModel);
  // The user model already holds the new level at this point; without saveUser it waits there for
  // a later save.
  if (saveUser) SessionManager::instance().SaveUser();
}
