/*
 * Shows the running score of a level in up to three ways: on the bar with the stars, as the plain
 * amount beside the objective's icon, and added to the chest. Populate has to come first, because
 * RefreshScore works from the thresholds, the bar's scale and the chest amount that it keeps. The
 * chest, amount and name widgets are optional.
 */
#include "crossword/core/CoreCrossProgressPanel.h"

#include <algorithm>
#include <cmath>

#include "crossword/core/RewardChestDialog.h"
#include "crossword/grid/ObjectiveMarker.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(CoreCrossProgressPanel)

void CoreCrossProgressPanel::Populate(ILevelScreen& screen) {
  BaseCrossProgressPanel::Populate(screen);

  const auto& config = CrossLevelManager::instance().config;
  m_scorePerRank = config ? config->progressScorePerRank : DEFAULT_PROGRESS_SCORE_PER_RANK;
  m_ranks = levelScreen()->levelConfig()->ranks;
  if (!m_ranks.empty())
    PopulateRanks({m_scorePerRank, 2 * m_scorePerRank, 3 * m_scorePerRank}, m_ranks, /*showRanks=*/true);

  PopulateObjective();
  PopulateRewardChest();
  if (levelNameText) levelNameText->SetText(screen.GetCurrentLevelName());
}

void CoreCrossProgressPanel::PopulateObjective() {
  if (!rankAmount) return;
  const auto [world, scene, stage] = ProgressionManager::instance().GetPosition();
  SetSprite(rankAmount->icon, ObjectiveMarker::LoadIcon(world, scene, stage));
  rankAmount->SetAmount(0);
}

void CoreCrossProgressPanel::PopulateRewardChest() {
  if (rewardChestIconImage) rewardChestIconImage->SetSprite(RewardChestDialog::LoadChestIcon());
  if (!rewardChestProgressBar) return;

  const ProgressionManager& progression = ProgressionManager::instance();
  // Kept from the start of the level, since the score reaches the chest itself with the booked
  // win: 5 here and a score of 2 show as 7.
  m_originRewardChestAmount = progression.GetRewardChestAmount();
  const auto chest = progression.GetRewardChestConfig(/*current=*/true);
  if (!chest) return;
  rewardChestProgressBar->clampToMaxValue = true;
  rewardChestProgressBar->SetMaxValue(float(chest->amountRequired));
  rewardChestProgressBar->SetTweenValue(float(m_originRewardChestAmount));
}

void CoreCrossProgressPanel::RefreshScore(int score) {
  BaseCrossProgressPanel::RefreshScore(GetBarValue(score, m_ranks, m_scorePerRank));
  if (rewardChestProgressBar)
    rewardChestProgressBar->SetTweenValue(float(score) + float(m_originRewardChestAmount));
  RefreshRank(score);
}

// Gets the raw score from RefreshScore, not a number of stars.
void CoreCrossProgressPanel::RefreshRank(int rank) {
  if (rankAmount) rankAmount->RefreshAmount(rank);
}

// Stretches the score piece by piece. With thresholds 100, 300 and 600 and 500 for each star, the
// factors are 5, 3 and 2, so a score of 200 stands at 500 + 300 = 800. The factors are rounded up
// so that an earned star does not fall short of its mark; the cap takes off the excess at the end,
// here from 1700 to 1500.
int CoreCrossProgressPanel::GetBarValue(int score, const std::vector<int>& ranks, int scorePerRank) {
  double value = 0;
  int previous = 0;
  for (int threshold : ranks) {
    // In a level of two words, the same score earns two stars.
    if (threshold > 0 && threshold == previous && score >= threshold) value += scorePerRank;
    // Keeps the divisor above zero and the clamp's bounds in order.
    if (threshold <= previous) continue;
    const double step = std::ceil(double(scorePerRank) / (threshold - previous));
    value += step * (std::clamp(score, previous, threshold) - previous);
    previous = threshold;
  }
  return int(std::min(value, 3.0 * DEFAULT_PROGRESS_SCORE_PER_RANK));
}
