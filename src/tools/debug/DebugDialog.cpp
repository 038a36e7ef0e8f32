/*
 * Carries out the debug buttons by calling the managers that own the state. Balance buttons go
 * through two helpers that change an amount and save the user straight away. Buttons that touch
 * marks or difficulty first drop the level in progress, then change the progression and bring the
 * texts up to date. A change of marks is also remembered until the dialog closes, when the home
 * screen is loaded anew if it is the active one.
 */
#include "tools/debug/DebugDialog.h"

#include <fmt/core.h>

#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/ProgressionManager.h"
#include "economy/energy/EnergyManager.h"
#include "economy/resources/ResourceManager.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/time/TimeHelper.h"
#include "modes/campaign/dialogs/CampaignLevelSelectDialog.h"
#include "modes/campaign/progress/CampaignManager.h"
#include "modes/campaign/progress/CampaignProgressManager.h"
#include "modes/daily/DailyChallengeManager.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "ui/features/FeatureLockHelper.h"
#include "ui/home/HomeScreen.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(DebugDialog)

namespace {

constexpr const char* PREMIUM = "Premium";
constexpr const char* TIMED_CROSS_TOKEN = "TimedCrossToken";
constexpr const char* LEVELS_COMPLETED = "CrossLevelsCompleted";

// The save follows the change, so the new amount is part of it.
void ModifyEnergy(int delta) {
  EnergyManager::instance().ModifyAmount(EnergyManager::DEFAULT, delta);
  SessionManager::instance().SaveUser();
}

void ModifyResource(const std::string& name, int delta) {
  ResourceManager::instance().ModifyResourceAmount(name, delta);
  SessionManager::instance().SaveUser();
}

// Takes away just what is held: a balance of 37 gives a delta of -37. An empty balance gives 0 and
// is still saved.
void ResetResource(const std::string& name) {
  ModifyResource(name, -ResourceManager::instance().GetResourceAmount(name));
}

/// So that the next level is supplied for the player as they are now.
void DropLevelInProgress() {
  CrossLevelManager::instance().SetCoreCrossLevel(nullptr, /*saveUser=*/true);
}

}  // namespace

void DebugDialog::Populate() {
  RefreshTexts();
  // The player advances either by marks or by levels, and only the buttons for the kind in use are
  // shown. Both groups are set, since either may have been left visible or hidden before.
  const bool countsLevels = ProgressionManager::instance().IsUsingLevelsAsMarks();
  for (const auto& button : progressionByMarksButtons)
    SetActive(button, !countsLevels, /*suppressDebugLog=*/true);
  for (const auto& button : progressionByLevelsButtons)
    SetActive(button, countsLevels, /*suppressDebugLog=*/true);
}

void DebugDialog::RefreshTexts() {
  const auto& progression = ProgressionManager::instance();
  const auto [world, scene, stage] = progression.GetPosition();
  SetText(crossStageNameText, fmt::format("World {} Scene {} Stage {}", world, scene, stage));
  // Shown at ten times the stored value: 0.35 reads as 3.50.
  SetText(crossDifficultyText, fmt::format("{:.2f}", progression.GetDifficulty() * 10));
}

void DebugDialog::OnClosed() {
  BaseDialog::OnClosed();
  auto& views = ViewManager::instance();
  // The cast gives null for any other screen, which is then left as it is. ChangeDifficulty does
  // not set the flag, so a change of difficulty alone loads nothing.
  if (m_crossMarksChanged && dynamic_cast<HomeScreen*>(views.activeScreen()))
    views.LoadScreen<HomeScreen>(nullptr, /*playTransition=*/true, /*showTransitionElements=*/false);
}

// --- balances

void DebugDialog::AddDefaultEnergyClick() {
  ModifyEnergy(1);
}

void DebugDialog::SubtractDefaultEnergyClick() {
  // Keeps the button from taking the amount below 0; at 0 nothing is changed or saved.
  if (EnergyManager::instance().GetAmount(EnergyManager::DEFAULT) > 0) ModifyEnergy(-1);
}

void DebugDialog::AddTenPremiumClick() {
  ModifyResource(PREMIUM, 10);
}

void DebugDialog::AddFiftyPremiumClick() {
  ModifyResource(PREMIUM, 50);
}

void DebugDialog::ResetPremiumCurrencyClick() {
  ResetResource(PREMIUM);
}

void DebugDialog::AddOneTimedCrossTokenClick() {
  ModifyResource(TIMED_CROSS_TOKEN, 1);
}

void DebugDialog::ResetTimedCrossTokenClick() {
  ResetResource(TIMED_CROSS_TOKEN);
}

// --- the campaign

void DebugDialog::OpenCampaignClick() {
  // Closes first and without the tween, so that this dialog is not still on its way out when the
  // next one is stacked.
  Close(/*skipTween=*/true);
  if (auto* levels =
          ViewManager::instance().StackDialog<CampaignLevelSelectDialog>(/*hideCurrentDialog=*/true))
    levels->Populate(CampaignManager::instance().selectedWorldName());
}

void DebugDialog::UnlockAllLevelsClick() {
  CampaignProgressManager::instance().UnlockAllLevels();
  Close(/*skipTween=*/false);
}

void DebugDialog::ResetAllLevelsClick() {
  CampaignProgressManager::instance().ResetAllLevels();
  Close(/*skipTween=*/false);
}

// --- the crossword

void DebugDialog::AddMarks(int marks) {
  // The level goes before the marks change, and the texts come last because they read the position
  // that the new marks give.
  DropLevelInProgress();
  ProgressionManager::instance().AddMarks(marks, /*saveUser=*/true);
  m_crossMarksChanged = true;
  RefreshTexts();
}

// Counts a level as one mark: 10 levels raise the statistic by 10 and add 10 marks. The statistic
// goes first, so that the save asked for in AddMarks comes after it.
void DebugDialog::AddLevels(int levels) {
  StatisticManager::instance().ModifyStatistic(LEVELS_COMPLETED, levels);
  AddMarks(levels);
}

// Progress is spread over several managers, so each part is reset in turn, down to the statistic
// that AddLevels raises. A part left out would keep its old value beside a progression that starts
// again.
void DebugDialog::ResetCrossProgressionButtonClick() {
  DropLevelInProgress();
  CrossLevelManager::instance().ResetAllUsedLevels();
  CrossLevelManager::instance().ResetUsedLevelTags();
  ProgressionManager::instance().ResetProgression();
  ResetFeatureLocks();
  StatisticManager::instance().ResetStatistic(LEVELS_COMPLETED, /*saveUser=*/false);
  m_crossMarksChanged = true;
  RefreshTexts();
}

void DebugDialog::ResetFeatureLocks() {
  using namespace FeatureLockHelper;
  // The key is the feature's name with the suffix behind it. The loop variable is a std::string so
  // that + joins text. The state is written outright, whatever the player has reached.
  for (const std::string feature : {"Characters", "DailyChallenge", "BlitzMode", "EventMode"})
    UserManager::instance().SetCounter(feature + LOCKED_STATE_POST, int(LockState::Locked));
}

// The delta is on the stored scale, so 0.1 moves the shown difficulty by 1.00.
void DebugDialog::ChangeDifficulty(float delta) {
  DropLevelInProgress();
  ProgressionManager::instance().IncrementDifficulty(delta, /*saveUser=*/true);
  RefreshTexts();
}

void DebugDialog::SaveLevelButtonClick() {
  CrossLevelManager::instance().SaveDebugLevel();
}

void DebugDialog::ClearSavedLevelButtonClick() {
  DropLevelInProgress();
  CrossLevelManager::instance().ClearDebugLevel();
}

// --- today

void DebugDialog::OnResetDailyChallengeClick() {
  // The day is the studio's date at the moment of the click.
  DailyChallengeManager::instance().ResetDay(TimeHelper::GetStudioDateTime().Date());
  Log::Info("ResetDailyChallenge");
}

void DebugDialog::OnResetDailyScratchClick() {
  DailyScratchManager::instance().ResetDailyScratch(/*online=*/true);
  Log::Info("ResetDailyScratch");
}
