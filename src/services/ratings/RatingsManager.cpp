/*
 * Decides whether the ratings dialog may appear, opens it and records that it did. The checks run
 * from the stored flag through the configured conditions to the results of the last levels. What
 * is remembered lives in two places: the flag and the milestones seen in local preferences, the
 * time and number of prompts with the player in UserManager.
 */
#include "services/ratings/RatingsManager.h"

#include <algorithm>

#include "crossword/level/CrossLevelManager.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/RegisterFeature.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "foundation/time/TimeManager.h"
#include "save/user/UserManager.h"
#include "services/ratings/RatingsConfig.h"
#include "ui/narrator/NarratorRatingsDialog.h"
#include "ui/root/ViewManager.h"

REGISTER_FEATURE(RatingsManager)

static constexpr const char* HAS_RATED_SETTING = "RatingsHasRated";

void RatingsManager::ReadConfig() {
  initialized = true;  // there is no state to build
}

// --- the prompt

bool RatingsManager::TryShowRatingsDialog(const std::string&) {
  // The checks stop at the first that fails. CanPrompt asks for the config and so has to come
  // before IsGoodMoment, which uses m_config without a check.
  if (!IsReady() || GetHasRated() || !CanPrompt() || !IsGoodMoment()) return false;
  if (m_config->GetPositiveUrl().empty()) return false;  // the answer would lead nowhere

  auto* dialog = ViewManager::instance().StackDialog<NarratorRatingsDialog>(/*hideCurrentDialog=*/true);
  if (!dialog) return false;
  dialog->Populate(m_config, NameOf<RatingsManager>(), NarratorRatingsDialog::RatingsStep::Suggest);
  // Recorded only once the dialog exists, so an attempt that opens none doesn't count as a prompt.
  UserManager::instance().SetTimer(LAST_RATINGS_PROMPT, TimeManager::instance().GetServerTime());
  SetPrompts(GetPrompts() + 1);
  return true;
}

bool RatingsManager::IsGoodMoment() const {
  const auto& thresholds = m_config->consecutiveLevelObjectivePercentagesToRate;
  // Without thresholds every moment is good.
  return thresholds.empty() ||
         CrossLevelManager::instance().DoesHaveConsecutiveLevelObjectivePercentages(thresholds);
}

// --- configuration

Prerequisites RatingsManager::GetEnabledPrerequisites() const {
  return GetConfig() ? m_config->enabledPrereqs : Prerequisites();
}

Prerequisites RatingsManager::GetPromptPrerequisites() const {
  return GetConfig() ? m_config->promptPrereqs : Prerequisites();
}

// Without a config the feature is off. GetEnabledPrerequisites can't show this, as its empty list
// may also come from a config without conditions.
bool RatingsManager::IsEnabled() const {
  return GetConfig() && PrerequisiteHelper::CheckPrerequisites(m_config->enabledPrereqs);
}

bool RatingsManager::CanPrompt() const {
  return GetConfig() && PrerequisiteHelper::CheckPrerequisites(m_config->promptPrereqs);
}

// --- what is remembered

bool RatingsManager::GetHasRated() const {
  return LocalPrefsHelper::GetBool(HAS_RATED_SETTING);
}

void RatingsManager::SetHasRated(bool hasRated) {
  // Saved at once, so the flag doesn't depend on a later save.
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
  return GetConfig() ? m_config->promptingDays : std::vector<int>();
}

int RatingsManager::GetClosestPromptingDay() const {
  const std::vector<int> days = GetPromptingDays();
  const int daysPlayed = TimeManager::instance().GetDaysPlayed();
  // Searches from the back, so promptingDays has to be in ascending order. With {3, 7, 14} and 10
  // days played it passes over 14 and finds 7; with 2 days played it finds none.
  const auto reached = std::find_if(days.rbegin(), days.rend(), [=](int day) { return day <= daysPlayed; });
  return reached == days.rend() ? 0 : *reached;
}

// Each milestone has its own key: day 7 gives "RatingsPromptByDaysPlayed_7". With another prefix,
// the milestones already stored would no longer be found.
std::string RatingsManager::GetHasSeenKey(int day) {
  return "RatingsPromptByDaysPlayed_" + std::to_string(day);
}

bool RatingsManager::GetHasSeen(int day) const {
  return LocalPrefsHelper::GetBool(GetHasSeenKey(day));
}

void RatingsManager::SetHasSeen(int day, bool hasSeen) {
  LocalPrefsHelper::SetBool(GetHasSeenKey(day), hasSeen, /*saveImmediately=*/true);
}
