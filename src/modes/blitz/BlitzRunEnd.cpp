/*
 * Settles a finished run against the record of its period. GrantMilestones pays for the levels
 * between the stored high level and the run's own, and Record then raises that high level, adds
 * the score and passes both to the boards. After Record there would be no gap left to pay for.
 */
#include "modes/blitz/BlitzRunEnd.h"

#include "economy/Amounts.h"
#include "economy/rewards/RewardHelper.h"
#include "modes/blitz/BlitzManager.h"
#include "modes/blitz/leaderboard/BlitzLeaderboardManager.h"
#include "save/session/SessionManager.h"

Rewards BlitzRunEnd::GrantMilestones(const BlitzConfig& config) const {
  const int highLevel = BlitzManager::instance().GetHighLevel(periodStartTime);
  return RewardHelper::ApplyRewards(config.GetMilestoneRewardsBetween(highLevel, level));
}

void BlitzRunEnd::Record() const {
  BlitzManager& blitz = BlitzManager::instance();
  // A weaker run does not lower the record: level 7 after 12 keeps 12.
  const int highLevel = std::max(level, blitz.GetHighLevel(periodStartTime));
  const int totalScore = Amounts::Sum(score, blitz.GetTotalScore(periodStartTime));
  blitz.SetHighLevel(periodStartTime, highLevel);  // first: it may be what unlocks the boards
  blitz.SetTotalScore(periodStartTime, totalScore);

  BlitzLeaderboardManager& boards = BlitzLeaderboardManager::instance();
  boards.UpdateAllTimeLeaderboard(highLevel, totalScore);
  boards.UpdatePeriodicLeaderboard(periodStartTime, highLevel, totalScore);
  SessionManager::instance().SaveUserImmediately();
}
