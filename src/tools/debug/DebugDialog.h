/*
 * Offers one method for each debug button and lists them in the type's description, where they can
 * be found by name. Most of them take no argument, so amounts such as 10 or 50 are fixed here and
 * handed to a few private methods that do the work. Populate must run when the dialog is shown: it
 * fills the texts and picks the group of progression buttons that fits the player.
 */
#pragma once

#include <string>
#include <vector>

#include "ui/dialogs/BaseDialog.h"

/// Lets a developer set the player's progress, balances and days by hand. The More page offers it in
/// development mode.
class DebugDialog : public BaseDialog {
 public:
  // On the stored scale from which the shown difficulty is made by multiplying by 10, so one click
  // moves the text by 1.00.
  static constexpr float DIFFICULTY_STEP = 0.1f;

  Ref<Label> crossStageNameText, crossDifficultyText;
  // Populate shows one of these groups and hides the other.
  std::vector<Ref<SceneObject>> progressionByMarksButtons, progressionByLevelsButtons;

  void Populate();
  void OnClosed() override;

  // --- balances
  void AddDefaultEnergyClick();
  void SubtractDefaultEnergyClick();
  void AddTenPremiumClick();
  void AddFiftyPremiumClick();
  void ResetPremiumCurrencyClick();
  void AddOneTimedCrossTokenClick();
  void ResetTimedCrossTokenClick();

  // --- the campaign
  void OpenCampaignClick();  ///< the only road to it
  void UnlockAllLevelsClick();
  void ResetAllLevelsClick();

  // --- the crossword
  void AddTenStarsClick() { AddMarks(10); }
  void AddFiftyStarsClick() { AddMarks(50); }
  void AddTenLevelsClick() { AddLevels(10); }
  void AddTwentyFiveLevelsClick() { AddLevels(25); }
  void ResetCrossProgressionButtonClick();
  // Serves both as a button of its own and as a step of resetting the crossword progression.
  void ResetFeatureLocks();
  void AddDifficultyButtonClick() { ChangeDifficulty(DIFFICULTY_STEP); }
  void SubtractDifficultyButtonClick() { ChangeDifficulty(-DIFFICULTY_STEP); }
  void SaveLevelButtonClick();
  void ClearSavedLevelButtonClick();

  // --- today
  void OnResetDailyChallengeClick();
  void OnResetDailyScratchClick();

  // A button method that is missing from this list can't be found through the description, and
  // renaming one changes the name it is found by.
  BOOST_DESCRIBE_CLASS(DebugDialog, (BaseDialog),
                       (crossStageNameText, crossDifficultyText, progressionByMarksButtons,
                        progressionByLevelsButtons, AddDefaultEnergyClick, SubtractDefaultEnergyClick,
                        AddTenPremiumClick, AddFiftyPremiumClick, ResetPremiumCurrencyClick,
                        AddOneTimedCrossTokenClick, ResetTimedCrossTokenClick, OpenCampaignClick,
                        UnlockAllLevelsClick, ResetAllLevelsClick, AddTenStarsClick, AddFiftyStarsClick,
                        AddTenLevelsClick, AddTwentyFiveLevelsClick, ResetCrossProgressionButtonClick,
                        ResetFeatureLocks, AddDifficultyButtonClick, SubtractDifficultyButtonClick,
                        SaveLevelButtonClick, ClearSavedLevelButtonClick, OnResetDailyChallengeClick,
                        OnResetDailyScratchClick),
                       (), ())

 private:
  void AddMarks(int marks);
  void AddLevels(int levels);
  void ChangeDifficulty(float delta);
  void RefreshTexts();

  // Set when marks are added or the progression is reset, and read in OnClosed. Nothing sets it
  // back to false.
  bool m_crossMarksChanged = false;
};
