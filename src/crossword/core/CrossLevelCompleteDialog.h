#pragma once

#include <string>
#include <vector>

#include "plate/level/BaseLevelCompleteDialog.h"

class ObjectiveMarker;
class QuorvaAnimator;

struct CrossLevelCompleteOptions : LevelCompleteOptions {
  int currentWorld = 0, currentScene = 0, currentStage = 0;  ///< the stage that was played
  int currentMarks = 0;                                      ///< before the win
  int earnedMarks = 0;
  int requiredMarks = 0;
  int chestAmountBefore = 0;
  std::string nextLevelNameText;
};

/// The win of a core level: its stars, how they fill the stage, and then the chest. It leads on to the next
/// level, or home when a stage is complete and there is something to see.
class CrossLevelCompleteDialog : public BaseLevelCompleteDialog<CrossLevelCompleteOptions> {
 public:
  static constexpr float STAR_DELAY_TIME = 0.23f, REWARDS_DOOBER_WAIT_TIME = 0.2f;  // seconds
  static constexpr float THANKS_TIME = 1.8f;  ///< seconds more for reading what the friend says
  static constexpr int REWARDS_DOOBER_AMOUNT = 10;

  Ref<SceneObject> starsContainer;
  std::vector<Ref<QuorvaAnimator>> starAnimators;
  Ref<ObjectiveMarker> objectiveMarker;  ///< stands where the stars would, in the style that has none
  Ref<SceneObject> dooberOriginRect;
  Ref<SceneObject> stageProgressContainer, stageSparkleContainer;
  Ref<ProgressBarBehaviour> stageProgressBar;
  Ref<Image> stageProgressIconImage, stageGoalImage, rewardChestIconImage;
  Ref<QuorvaAnimator> stageCompleteAnimator;
  Ref<Label> nextLevelNameText, skipAdLevelNameText;  ///< one on each button that leads there
  Ref<Label> stageThanksText;                         ///< what the friend says who has the missing thing back
  /// Seconds, in place of the stage bar's own: no next level is waiting, and the find is worth a look.
  float stageCompleteTweenTime = 0.75f;

  BOOST_DESCRIBE_CLASS(CrossLevelCompleteDialog, (BaseLevelCompleteDialog),
                       (starsContainer, starAnimators, objectiveMarker, dooberOriginRect,
                        stageProgressContainer, stageSparkleContainer, stageProgressBar,
                        stageProgressIconImage, stageGoalImage, rewardChestIconImage, stageCompleteAnimator,
                        nextLevelNameText, skipAdLevelNameText, stageThanksText, stageCompleteTweenTime),
                       (), ())

 protected:
  Routine Populate(std::shared_ptr<Options> options) override;
  bool GetShowHomeButton() const override { return !GetShowNextLevelButton(); }
  bool GetShowNextLevelButton() const override { return !m_stageComplete && m_canProgress; }
  Routine AnimateProgress() override;
  Routine AnimateRewardProgress() override;
  void TrackFunnelStep(FunnelStep step) override;

 private:
  void PopulateStage(const Options& options);
  void PopulateChest(const Options& options);
  Routine AnimateStarsContainer(int marksEarned);
  Routine AnimateStageProgress(int marksRequired, int newMarks);
  void SendEarningsToChest();
  void OnStageProgressBarTweenStart(ProgressBarBehaviour& progressBar);
  void OnStageProgressBarTweenComplete(ProgressBarBehaviour& progressBar);

  bool m_stageComplete = false, m_canProgress = false;
};
