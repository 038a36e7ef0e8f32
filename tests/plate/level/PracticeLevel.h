#pragma once

#include <memory>
#include <string>
#include <vector>

#include "plate/level/BaseLevelCompleteDialog.h"
#include "plate/level/BaseLevelConfig.h"
#include "plate/level/BaseLevelScreen.h"
#include "plate/level/BasePlateScorePanel.h"
#include "plate/level/BaseProgressPanel.h"
#include "plate/mechanics/BaseItemButtonPanel.h"
#include "plate/plate/BasePlateEntry.h"

class PracticeLevelScreen;
class Stage;

// The smallest mode there can be, for trying out what all modes share: a word is worth 100 points a letter
// and costs a move, and a hint only counts itself.

struct PracticePlateEntry : BasePlateEntry {
  int hintsLeft = 100, hintsGiven = 0;

  bool CanGenerateHint() override { return hintsLeft > 0; }
  bool TryGenerateHint() override;
};

struct PracticeProgressPanel : BaseProgressPanel<PracticeLevelScreen> {
  void Populate(ILevelScreen& screen) override;
  using ProgressPanelCore::PopulateRanks;

  BOOST_DESCRIBE_CLASS(PracticeProgressPanel, (BaseProgressPanel), (), (), ())
};

struct PracticeItemButtonPanel : BaseItemButtonPanel<PracticeLevelScreen> {
  void ChooseTarget() { StartRoutine(UseCurrentItem()); }

  BOOST_DESCRIBE_CLASS(PracticeItemButtonPanel, (BaseItemButtonPanel), (), (), ())
};

class PracticeLevelScreen
    : public BaseLevelScreen<PracticeLevelScreen, PracticeProgressPanel,
                             BasePlateScorePanel<PracticeLevelScreen>, PracticeItemButtonPanel,
                             BaseLevelConfig, PracticePlateEntry> {
 public:
  static constexpr int MOVES = 5;

  bool hasDebugButtons = false;
  int quits = 0, rerolls = 0;
  std::vector<std::string> resolutions;  ///< "won", "lost" or "on", each time that the state was resolved

  /// Loads it in a game that is ready, with the plate STONE and the three hints.
  static PracticeLevelScreen& Open(Stage& stage);

  Routine Populate(std::shared_ptr<IScreenData> data) override;
  std::string GetCurrentLevelName() const override { return "Level 128"; }
  bool HasDebugButtons() const override { return hasDebugButtons; }
  void QuitLevel() override { ++quits; }
  Routine TryRerollPlate() override;

  template <class Dialog>
  Dialog* End() {
    return StackFinalDialog<Dialog>();
  }

  using BaseLevelScreen::LoadLevel;
  using LevelScreenCore::SetState;
  using LevelScreenCore::StartInterstitialPrompt;
  using LevelScreenCore::TriggerMechanics;

  BOOST_DESCRIBE_CLASS(PracticeLevelScreen, (BaseLevelScreen), (), (), ())

 protected:
  Routine PopulateLevel(std::shared_ptr<BaseLevelConfig> config) override;
  void OnTrySpellSelectedTiles() override;
  Routine ResolveLevelState() override;
};

class PracticeLevelCompleteDialog : public BaseLevelCompleteDialog<LevelCompleteOptions> {
 public:
  bool hasNextLevel = true;
  std::vector<int> funnelSteps;

  /// Over that screen, from the template with the chest or the one without.
  static PracticeLevelCompleteDialog& Open(Stage& stage, const Component& screen,
                                           LevelCompleteOptions options,
                                           const std::string& placedTemplate = "ChestLevelCompleteDialog");

  BOOST_DESCRIBE_CLASS(PracticeLevelCompleteDialog, (BaseLevelCompleteDialog), (hasNextLevel), (), ())

 protected:
  bool GetShowHomeButton() const override { return true; }
  bool GetShowNextLevelButton() const override { return hasNextLevel; }
  Routine AnimateProgress() override { return {}; }
  void TrackFunnelStep(FunnelStep step) override { funnelSteps.push_back(int(step)); }
};
