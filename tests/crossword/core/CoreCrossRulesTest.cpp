/*
 * Checks three calculations of the crossword from tables of cases, without a Stage: the marks for
 * a score, the value of the progress bar and the funnel step of an event.
 */
#include <gtest/gtest.h>

#include "crossword/core/CoreCrossFunnelHelper.h"
#include "crossword/core/CoreCrossProgressPanel.h"
#include "crossword/core/CoreCrossWin.h"

TEST(CoreCrossRules, TheLastThresholdThatIsReachedGivesTheMarks) {
  // The last threshold reached decides, even if an earlier one is not: a score of 2 misses the 5
  // in {5, -1, 0} but reaches the 0, which gives 3. Four thresholds still give no more than 3
  // marks.
  const struct {
    std::vector<int> ranks;
    int score, marks;
  } cases[] = {
      {{10, 20, 30}, 9, 0},  {{10, 20, 30}, 10, 1}, {{10, 20, 30}, 25, 2},
      {{10, 20, 30}, 31, 3}, {{5, -1, 0}, 2, 3},    {{6, 5, 6}, 5, 2},
      {{4}, 9, 1},           {{1, 2, 3, 4}, 9, 3},  {{}, 9, 0},
  };
  for (const auto& [ranks, score, marks] : cases)
    EXPECT_EQ(CoreCrossWin::GetMarksForScore(ranks, score), marks) << testing::PrintToString(ranks) << score;
}

TEST(CoreCrossRules, EachStarHasAThirdOfTheBar) {
  // Between two thresholds the bar moves evenly: 11 of {10, 20, 30} is 500 for the first star and
  // a tenth of the next 500. Two equal thresholds are passed together, so {2, 2, 3} jumps from 250
  // to 1000.
  const struct {
    std::vector<int> ranks;
    int score, value;
    // With 600, three stars would come to 1800, yet the bar still ends at 1500.
    int perRank = 500;
  } cases[] = {
      {{10, 20, 30}, 0, 0},      {{10, 20, 30}, 11, 550}, {{10, 20, 30}, 99, 1500}, {{3, 7, 10}, 3, 501},
      {{3, 7, 10}, 7, 1001},     {{3, 7, 10}, 10, 1500},  {{5, -1, 0}, 6, 500},     {{}, 6, 0},
      {{1, 2, 3}, 3, 1500, 600}, {{2, 2, 3}, 1, 250},     {{2, 2, 3}, 2, 1000},     {{2, 2, 3}, 3, 1500},
  };
  for (const auto& [ranks, score, value, perRank] : cases)
    EXPECT_EQ(CoreCrossProgressPanel::GetBarValue(score, ranks, perRank), value)
        << testing::PrintToString(ranks) << score;
}

TEST(CoreCrossRules, TheLatestMomentOfAnEventIsItsFunnelStep) {
  // Fields that are not named keep their defaults. Where several moments are set the later one
  // counts, and a moment without a step at its level gives 0.
  const std::pair<CoreCrossFunnelEvent, int> cases[] = {
      {{.level = 1}, 0},
      {{.level = 4, .playerPressedPlayButton = true}, 1},
      {{.level = 1, .levelLoading = true}, 2},
      {{.level = 3, .levelLoaded = true, .wordIndex = 1}, 26},
      {{.level = 2, .wordIndex = 3}, 0},
      {{.level = 4, .playerPressed2XRewards = true}, 41},
      {{.level = 5, .tutorialClosed = true}, 0},
      {{.level = 5, .wordIndex = 1}, 44},
      {{.level = 5, .wordIndex = 2, .lastWordSpelled = true}, 45},
      {{.level = 5, .playerPressed2XRewards = true}, 48},
      {{.level = 6, .levelLoaded = true, .playerViewedWinScreen = true}, 53},
  };
  for (const auto& [event, step] : cases) EXPECT_EQ(CoreCrossFunnelHelper::GetStep(event), step);
}
