#pragma once

#include <vector>

#include "plate/level/BaseLevelConfig.h"

/// A level whose score earns ranks: the stars of the crossword and of the campaign.
class RankLevelConfig : public BaseLevelConfig {
 public:
  std::vector<int> ranks;  ///< the scores for rank 1, 2, 3; those of a generated level need not ascend
  int maxRank = 0;         ///< the highest score that combos can reach; 0 without combos

  bool HasRanks() const { return !ranks.empty(); }
  int GetMaxScore() const { return HasRanks() ? ranks.back() : 0; }
  int GetScoreRequiredForRank(int rank) const;  ///< 0 for a rank that it does not have
  /// How many thresholds the score reaches; equal neighbours count once, and a leading 0 never.
  int GetRankForScore(int score) const;

  BOOST_DESCRIBE_CLASS(RankLevelConfig, (BaseLevelConfig), (ranks, maxRank), (), ())
};
