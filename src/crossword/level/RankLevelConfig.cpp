/*
 * Looks up rank thresholds and counts those a score reaches.
 */
#include "crossword/level/RankLevelConfig.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(RankLevelConfig)

int RankLevelConfig::GetScoreRequiredForRank(int rank) const {
  return rank >= 1 && rank <= std::ssize(ranks) ? ranks[rank - 1] : 0;
}

int RankLevelConfig::GetRankForScore(int score) const {
  int rank = 0, previous = 0;
  for (const int threshold : ranks) {
    // With thresholds 0, 50, 50, 80, a score of 60 gives rank 1.
    if (score >= threshold && threshold != previous) ++rank;
    previous = threshold;
  }
  return rank;
}
