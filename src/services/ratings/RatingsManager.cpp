#include "services/ratings/RatingsManager.h"

#include <algorithm>

#include "crossword/level/CrossLevelManager.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "foundation/time/TimeManager.h"
#include "save/user/UserManager.h"
#include "services/ratings/RatingsConfig.h"
#include "ui/narrator/NarratorRatingsDialog.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(RatingsManager)

static constexpr const char* HAS_RATED_SETTING = "RatingsHasRated";

Routine RatingsManager::PreInitialize() {
  config = ConfigManager::instance().GetConfig<RatingsConfig>("config", "RatingsConfig");
  initialized = true;
  co_await NextFrame();
}

// --- the prompt

bool RatingsManager::TryShowRatingsDialog(const std::string&) {
  if (!IsReady() || GetHasRated() || !CanPrompt() || !IsGoodMoment()) return false;
  if (config->GetPositiveUrl().empty()) return false;  // the answer would lead nowhere

  auto* dialog = ViewManager::instance().StackDialog<NarratorRatingsDialog>(/*hideCurrentDialog=*/true);
  if (!dialog) return false;
  dialog->Populate(config, NameOf<RatingsManager>(), NarratorRatingsDialog::RatingsStep::Suggest);
  UserManager::instance().SetTimer(LAST_RATINGS_PROMPT, TimeManager::instance().GetServerTime());
  SetPrompts(GetPrompts() + 1);
  return true;
}

bool RatingsManager::IsGoodMoment() const {
  const auto& thresholds = config->consecutiveLevelObjectivePercentagesToRate;
  return thresholds.empty() ||
         CrossLevelManager::instance().DoesHaveConsecutiveLevelObjectivePercentages(thresholds);
}

// --- configuration

std::shared_ptr<RatingsConfig> RatingsManager::GetConfig() const {
  if (!config) Log::Warning("Cannot get config; config is not set.", this);
  return config;
}

Prerequisites RatingsManager::GetEnabledPrerequisites() const {
  return GetConfig() ? config->enabledPrereqs : Prerequisites();
}

Prerequisites RatingsManager::GetPromptPrerequisites() const {
  return GetConfig() ? config->promptPrereqs : Prerequisites();
}

bool RatingsManager::IsEnabled() const {
  return GetConfig() && PrerequisiteHelper::CheckPrerequisites(config->enabledPrereqs);
}

bool RatingsManager::CanPrompt() const {
  return GetConfig() && PrerequisiteHelper::CheckPrerequisites(config->promptPrereqs);
}

// --- what is remembered

bool RatingsManager::GetHasRated() const {
  return LocalPrefsHelper::GetBool(HAS_RATED_SETTING);
}

void RatingsManager::SetHasRated(bool hasRated) {
  LocalPrefsHelper::SetBool(HAS_RATED_SETTING, hasRated, /*saveImmediately=*/true);
}

int RatingsManager::GetPrompts() const {
  return UserManager::instance().GetCounter(RATINGS_PROMPTS);
}

void RatingsManager::SetPrompts(int prompts) {
  UserManager::instance().SetCounter(RATINGS_PROMPTS, prompts);
}

// --- milestones

std::vector<int> RatingsManager::GetPromptingDays() const {
  return GetConfig() ? config->promptingDays : std::vector<int>();
}

int RatingsManager::GetClosestPromptingDay() const {
  const std::vector<int> days = GetPromptingDays();
  const int daysPlayed = TimeManager::instance().GetDaysPlayed();
  const auto reached = std::find_if(days.rbegin(), days.rend(), [=](int day) { return day <= daysPlayed; });
  return reached == days.rend() ? 0 : *reached;
}

std::string RatingsManager::GetHasSeenKey(int day) {
  return "RatingsPromptByDaysPlayed_" + std::to_string(day);
}

bool RatingsManager::GetHasSeen(int day) const {
  return LocalPrefsHelper::GetBool(GetHasSeenKey(day));
}

void RatingsManager::SetHasSeen(int day, bool hasSeen) {
  LocalPrefsHelper::SetBool(GetHasSeenKey(day), hasSeen, /*saveImmediately=*/true);
}
