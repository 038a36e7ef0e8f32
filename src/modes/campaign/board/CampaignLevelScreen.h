#pragma once

#include "modes/campaign/board/BasePuzzleLevelScreen.h"

/// Plays the CampaignManager's selected level. A win is recorded; losing or leaving costs a life.
class CampaignLevelScreen : public BasePuzzleLevelScreen {
 public:
  Ref<Label> titleText;  ///< the level's name for the player

  Routine Populate(std::shared_ptr<IScreenData> data) override;
  void PlaySelectedLevel();  ///< from its beginning, whatever was going on
  void PlayNextLevel();      ///< on a new screen

  std::string GetCurrentLevelName() const override;
  void QuitLevel() override;

  BOOST_DESCRIBE_CLASS(CampaignLevelScreen, (BasePuzzleLevelScreen), (titleText), (), ())

 protected:
  Routine LoadLevel(std::shared_ptr<PuzzleLevelConfig> config) override;
  Routine ResolveLevelWon() override;
  Routine ResolveLevelLost() override;

 private:
  void Leave();
  void RecordWin() const;
  Routine MakeWayForDialog();
  void ShowWonDialog();
};
