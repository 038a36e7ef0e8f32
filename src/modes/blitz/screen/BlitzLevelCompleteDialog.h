#pragma once

#include "plate/level/BaseLevelCompleteDialog.h"

struct BlitzLevelCompleteOptions : LevelCompleteOptions {
  int level = 0, score = 0;           ///< of the run
  int highLevel = 0, totalScore = 0;  ///< of its period, the run included
  int nextLevelReward = 0;            ///< the next milestone; 0 for none
};

/// The end of a run beside the period's record, and either the milestones that it has earned or the next one.
class BlitzLevelCompleteDialog : public BaseLevelCompleteDialog<BlitzLevelCompleteOptions> {
 public:
  Ref<SceneObject> infoContainer;
  Ref<Label> levelLabel, highLevelLabel, scoreLabel, totalScoreLabel;
  Ref<Image> scoreIcon, totalScoreIcon;
  Ref<SceneObject> nextRewardPanel;
  Ref<Label> nextRewardText;

  void OnHomeButtonClick() override;

  BOOST_DESCRIBE_CLASS(BlitzLevelCompleteDialog, (BaseLevelCompleteDialog),
                       (infoContainer, levelLabel, highLevelLabel, scoreLabel, totalScoreLabel, scoreIcon,
                        totalScoreIcon, nextRewardPanel, nextRewardText),
                       (), ())

 private:
  Routine Populate(std::shared_ptr<Options> options) override;
  bool GetShowHomeButton() const override { return true; }
  bool GetShowNextLevelButton() const override { return true; }
  Routine AnimateProgress() override;
  void OnAdWatchRewardsApplied() override { OnHomeButtonClick(); }

  void ShowScores();
  void ShowNextReward();
};
