#pragma once

#include <memory>
#include <string>
#include <vector>

#include "crossword/level/ProgressionManager.h"
#include "economy/rewards/BaseReward.h"
#include "engine/core/Value.h"

class CrossLevelConfig;

/// What a won level of the core mode brings the player. It knows no view.
struct CoreCrossWin {
  ProgressionPosition position;  ///< the stage that was played,
  int marksBefore = 0;           ///< how far it was filled,
  int marksRequired = 0;         ///< and what it asks for
  int chestAmountBefore = 0;
  int filledChestAmount = 0;                ///< what a chest that the win has filled asked for,
  std::shared_ptr<BaseReward> chestReward;  ///< whose message is still to be shown,
  Rewards appliedRewards;                   ///< and what it gave
  ValueMap analyticsContext;

  /// The last of the first three thresholds that the score reaches, whether or not they ascend; 0 for none.
  static int GetMarksForScore(const std::vector<int>& ranks, int score);

  /// Counts the level, fills stage and chest, moves the difficulty and reports it all. Queues no save.
  static CoreCrossWin Book(const CrossLevelConfig& level, int score, int earnedMarks,
                           const std::string& playId);

  /// The milestones for attribution, each once for a player.
  static void TrackCPEEvents();
};
