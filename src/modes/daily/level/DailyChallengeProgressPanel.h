/*
 * Binds the shared panels for progress, plate score and item buttons to the daily level screen.
 * Only the progress panel adds behaviour of its own: its handlers for changed moves and score pass
 * the new value on to the refresh methods.
 */
#pragma once

#include "plate/level/BasePlateScorePanel.h"
#include "plate/level/BaseProgressPanel.h"
#include "plate/mechanics/BaseItemButtonPanel.h"

class DailyChallengeLevelScreen;

/// The moves left, and a bar that is full at the required score.
class DailyChallengeProgressPanel : public BaseProgressPanel<DailyChallengeLevelScreen> {
 public:
  Ref<Label> requiredScoreText;

  void Populate(ILevelScreen& levelScreen) override;
  void RefreshMovesLeft(int movesLeft) override;
  void OnMovesLeftModified(int movesLeft) { RefreshMovesLeft(movesLeft); }
  // The rank is ignored, since there is only one score to reach.
  void OnScoreModified(int score, int /*rank*/) { RefreshScore(score); }

  BOOST_DESCRIBE_CLASS(DailyChallengeProgressPanel, (BaseProgressPanel), (requiredScoreText), (), ())
};

class DailyChallengePlateScorePanel : public BasePlateScorePanel<DailyChallengeLevelScreen> {
  BOOST_DESCRIBE_CLASS(DailyChallengePlateScorePanel, (BasePlateScorePanel), (), (), ())
};

class DailyChallengeItemButtonPanel : public BaseItemButtonPanel<DailyChallengeLevelScreen> {
  BOOST_DESCRIBE_CLASS(DailyChallengeItemButtonPanel, (BaseItemButtonPanel), (), (), ())
};
