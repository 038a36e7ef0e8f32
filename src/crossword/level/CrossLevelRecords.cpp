/*
 * Keeps the extra-word goal, the level results and the levels in progress. The goal is a pair of
 * user counters: found words raise the progress until ClaimExtraWordsRewards pays out and
 * ResetExtraWordsProgress sets both anew. A finished core level adds to a statistic, which also
 * steers the difficulty of later core levels, and to a list held by the manager itself. Goal and
 * results change without asking for a save, while changes to the debug levels are saved at once.
 */
#include <algorithm>
#include <cmath>

#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/CrossLevelModel.h"
#include "crossword/level/ProgressionManager.h"
#include "economy/rewards/RewardHelper.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/interpolation/IInterpolation.h"
#include "foundation/text/Numbers.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"

// What CrossLevelManager keeps track of.

namespace {

const std::string EXTRA_WORDS_STATISTIC =
    std::string(StatisticName::PRE_BONUS_WORD_SPELLED) + StatisticName::ALL_MODES;

using SavedLevel = std::shared_ptr<CrossLevelModel> UserModel::*;

// The member pointer picks the user's field, so core and league levels share one path. A missing
// user and a user with no level in progress both give null; only the first is logged.
std::shared_ptr<CrossLevelModel> GetSavedLevel(SavedLevel slot) {
  const auto& users = UserManager::instance();
  if (users.HasUser()) return (*users.GetUser()).*slot;
  Log::Warning("Cannot get cross level; user is null.");
  return nullptr;
}

void SetSavedLevel(SavedLevel slot, std::shared_ptr<CrossLevelModel> level, bool saveUser) {
  const auto& users = UserManager::instance();
  if (!users.HasUser()) return Log::Warning("Cannot set cross level; user is null.");
  (*users.GetUser()).*slot = std::move(level);
  if (saveUser) SessionManager::instance().SaveUser();
}

}  // namespace

// --- the extra-word goal

std::shared_ptr<CrossLevelsExtraWordsConfig> CrossLevelManager::GetExtraWordsConfig() const {
  return config ? config->extraWordsConfig : nullptr;
}

int CrossLevelManager::GetExtraWordsRequirement() const {
  return UserManager::instance().GetCounter(EXTRA_WORDS_REQUIREMENT_COUNTER_KEY);
}

int CrossLevelManager::GetExtraWordsProgress() const {
  return UserManager::instance().GetCounter(EXTRA_WORDS_PROGRESS_COUNTER_KEY);
}

bool CrossLevelManager::CanClaimExtraWordsRewards() const {
  return GetExtraWordsProgress() >= GetExtraWordsRequirement();
}

// The event comes last so that listeners read the raised progress.
void CrossLevelManager::IncrementExtraWordsProgress() {
  UserManager::instance().IncrementCounter(EXTRA_WORDS_PROGRESS_COUNTER_KEY, /*saveUser=*/false);
  CountExtraWord();
  extraWordsProgressModifiedEvent();
}

void CrossLevelManager::CountExtraWord() {
  StatisticManager::instance().IncrementStatistic(EXTRA_WORDS_STATISTIC, /*saveUser=*/false);
}

void CrossLevelManager::ResetExtraWordsProgress() {
  const auto goal = GetExtraWordsConfig();
  if (!goal) return Log::Warning("Cannot reset extra words progress; extra words config is null.", this);
  if (!goal->difficultyCurve)
    return Log::Warning("Cannot reset extra words progress; difficulty curve is null.", this);

  // Rounds the difficulty down to whole tenths, so the goal moves in steps: 0.47 becomes 4 and is
  // read at 0.4 on the curve. Values outside 0 to 1 are read at the nearer end.
  const float tenths = std::floor(ProgressionManager::instance().GetDifficulty() * 10);
  const float words = goal->difficultyCurve->Interpolate(std::clamp(tenths / 10, 0.f, 1.f));
  // An infinite or NaN value counts as 0 and, like other results below 1, ends up as a goal of one
  // word. A goal of 0 could be claimed without any progress.
  const int requirement = std::isfinite(words) ? ToInt(words) : 0;
  if (requirement < 1) Log::Warning("Extra words requirement is zero; defaulting to 1.", this);

  auto& user = UserManager::instance();
  user.SetCounter(EXTRA_WORDS_REQUIREMENT_COUNTER_KEY, std::max(requirement, 1), /*saveUser=*/false);
  user.SetCounter(EXTRA_WORDS_PROGRESS_COUNTER_KEY, 0, /*saveUser=*/false);
  extraWordsProgressModifiedEvent();
}

Rewards CrossLevelManager::ClaimExtraWordsRewards(SceneObject* dooberOriginTransform) {
  const auto refuse = [this](const std::string& reason) {
    Log::Warning("Cannot claim extra words rewards; " + reason, this);
    return Rewards();
  };
  if (!CanClaimExtraWordsRewards()) return {};
  const auto goal = GetExtraWordsConfig();
  if (!goal) return refuse("extra words config is null.");
  if (goal->rewards.empty()) return refuse("rewards null.");
  // No new goal could begin, so this one could be claimed again and again.
  if (!goal->difficultyCurve) return refuse("difficulty curve is null.");

  Quorvane::EconomyAnalyticsEvent row;
  row.type = "ClaimExtraWords";
  // Has to be read before the reset, which replaces the requirement that was just met.
  row.context = {{"wordCount", GetExtraWordsRequirement()}};
  Rewards applied =
      RewardHelper::ApplyRewards(goal->rewards, 1, /*displayMessages=*/true, dooberOriginTransform);
  row.AddRewards(applied);
  Quorvane::AnalyticsHelper::TrackEvent(row);

  // Words beyond the goal carry over: 12 words against a requirement of 10 leave 2. The difference
  // is taken before the reset overwrites both counters and is written back after it. If it already
  // meets the new requirement, the next goal can be claimed at once.
  const int left = GetExtraWordsProgress() - GetExtraWordsRequirement();
  ResetExtraWordsProgress();
  UserManager::instance().SetCounter(EXTRA_WORDS_PROGRESS_COUNTER_KEY, left, /*saveUser=*/false);
  // The reset has already announced a progress of 0; this second event brings listeners the
  // carried-over count.
  extraWordsProgressModifiedEvent();
  return applied;
}

// --- results

void CrossLevelManager::DidCompleteLevel(float levelObjectivePercentage) {
  m_sessionLevelObjectivePercentages.push_front(levelObjectivePercentage);
  // The new result goes in before the size is tested, so a 25th pushes out the oldest and at most
  // 24 remain.
  if (m_sessionLevelObjectivePercentages.size() >= MAX_LEVEL_OBJECTIVE_PERCENTAGES_TO_STORE_PER_SESSION)
    m_sessionLevelObjectivePercentages.pop_back();
  StatisticManager::instance().IncrementStatistic(StatisticName::CROSS_LEVELS_COMPLETED, /*saveUser=*/false);
}

void CrossLevelManager::DidCompleteLeagueLevel() {
  StatisticManager::instance().IncrementStatistic(StatisticName::LEAGUE_LEVELS_COMPLETED, /*saveUser=*/false);
}

int CrossLevelManager::GetCoreLevelsCompleted() const {
  return StatisticManager::instance().GetStatisticValue(StatisticName::CROSS_LEVELS_COMPLETED);
}

bool CrossLevelManager::DoesHaveConsecutiveLevelObjectivePercentages(
    const std::vector<float>& thresholds) const {
  const auto& results = m_sessionLevelObjectivePercentages;
  // The size test also keeps std::equal from reading past the last result. Thresholds 0.5 and 0.8
  // pass when the latest result is 0.6 and the one before it 0.9, but fail when those two are
  // swapped. An empty list of thresholds passes.
  return results.size() >= thresholds.size() &&
         std::equal(thresholds.begin(), thresholds.end(), results.begin(), std::less_equal());
}

// --- levels in progress

std::shared_ptr<CrossLevelModel> CrossLevelManager::GetCoreCrossLevel() const {
  return GetSavedLevel(&UserModel::crossLevel);
}

std::shared_ptr<CrossLevelModel> CrossLevelManager::GetLeagueCrossLevel() const {
  return GetSavedLevel(&UserModel::leagueCrossLevel);
}

void CrossLevelManager::SetCoreCrossLevel(std::shared_ptr<CrossLevelModel> crossLevel, bool saveUser) {
  SetSavedLevel(&UserModel::crossLevel, std::move(crossLevel), saveUser);
}

void CrossLevelManager::SetLeagueCrossLevel(std::shared_ptr<CrossLevelModel> crossLevel, bool saveUser) {
  SetSavedLevel(&UserModel::leagueCrossLevel, std::move(crossLevel), saveUser);
}

// --- for developers

void CrossLevelManager::SetAsLastDebugLevel(const std::shared_ptr<CrossLevelConfig>& level) {
  // Compares pointers, not contents: only the very object that GenerateLevel last recorded gets
  // through, so fallback and pre-generated levels are ignored.
  if (!level || level != m_lastGeneratedLevelConfig) return;
  const std::string text = config && config->shouldSaveLevels ? JsonUtil::SerializeObject(level) : "";
  if (text == UserManager::instance().GetTag(LAST_DEBUG_LEVEL_TAG_KEY)) return;

  Log::Info("\t\tSaving " + text + " as last " + LAST_DEBUG_LEVEL_TAG_KEY + ".", this);
  UserManager::instance().SetTag(LAST_DEBUG_LEVEL_TAG_KEY, text);
  SessionManager::instance().SaveUserImmediately();
}

void CrossLevelManager::SaveDebugLevel() {
  const std::string text = UserManager::instance().GetTag(LAST_DEBUG_LEVEL_TAG_KEY);
  if (text.empty()) return Log::Info("Could not save, last level does not exist.", this);

  // The second tag keeps its level when SetAsLastDebugLevel later overwrites the first. It is set
  // without a save because the next line saves at once.
  UserManager::instance().SetTag(DEBUG_LEVEL_TAG_KEY, text, /*saveUser=*/false);
  SessionManager::instance().SaveUserImmediately();
  Log::Info("Saved last level (" + text + ") as " + DEBUG_LEVEL_TAG_KEY + ")", this);
}

void CrossLevelManager::ClearDebugLevel() {
  UserManager::instance().SetTag(DEBUG_LEVEL_TAG_KEY, "", /*saveUser=*/false);
  SessionManager::instance().SaveUserImmediately();
  Log::Info("Cleared debug level.", this);
}

std::shared_ptr<CrossLevelConfig> CrossLevelManager::GetDebugLevel() const {
  // Parses the tag on each call, so changes to the returned level do not reach the stored text.
  return JsonUtil::DeserializeObject<CrossLevelConfig>(UserManager::instance().GetTag(DEBUG_LEVEL_TAG_KEY));
}
