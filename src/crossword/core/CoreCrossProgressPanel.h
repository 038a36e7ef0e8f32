#pragma once

#include <vector>

#include "crossword/screen/BaseCrossProgressPanel.h"

/// The top of the core screen. Its bar gives each of the three stars a third, however far apart the level's
/// thresholds are; where objectives are collected it shows those, and the chest that they fill.
class CoreCrossProgressPanel : public BaseCrossProgressPanel {
 public:
  static constexpr int DEFAULT_PROGRESS_SCORE_PER_RANK = 500;

  Ref<ProgressBarBehaviour> rewardChestProgressBar;
  Ref<Image> rewardChestIconImage;
  Ref<Label> levelNameText;
  Ref<IconAndIntegerAmountBehaviour> rankAmount;  ///< the stage's objective, and the score as it is

  void Populate(ILevelScreen& levelScreen) override;
  void RefreshScore(int score) override;

  /// Where a score stands on a bar that has `scorePerRank` from each of the `ranks` to the next.
  static int GetBarValue(int score, const std::vector<int>& ranks, int scorePerRank);

  BOOST_DESCRIBE_CLASS(CoreCrossProgressPanel, (BaseCrossProgressPanel),
                       (rewardChestProgressBar, rewardChestIconImage, levelNameText, rankAmount), (), ())

 private:
  void PopulateObjective();
  void PopulateRewardChest();
  void RefreshRank(int rank);

  std::vector<int> m_ranks;
  int m_scorePerRank = DEFAULT_PROGRESS_SCORE_PER_RANK;
  int m_originRewardChestAmount = 0;  // when the level began
};
