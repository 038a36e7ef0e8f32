#include "modes/blitz/BlitzRunEnd.h"

#include "economy/Amounts.h"
#include "economy/rewards/RewardHelper.h"
#include "foundation/time/TimeUtil.h"
#include "modes/blitz/BlitzManager.h"
#include "modes/blitz/leaderboard/BlitzLeaderboardManager.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/session/SessionManager.h"

Rewards BlitzRunEnd::GrantMilestones(const BlitzConfig& config) const {
  Quorvane::EconomyAnalyticsEvent row;
  row.type = "BlitzLevelComplete";
  row.context = GetAnalyticsContext();

  const int highLevel = BlitzManager::instance().GetHighLevel(periodStartTime);
  Rewards applied = RewardHelper::ApplyRewards(config.GetMilestoneRewardsBetween(highLevel, level));
  Quorvane::AnalyticsHelper::TrackEvent(row);
  return applied;
}

void BlitzRunEnd::Record() const {
  BlitzManager& blitz = BlitzManager::instance();
  const int highLevel = std::max(level, blitz.GetHighLevel(periodStartTime));
  const int totalScore = Amounts::Sum(score, blitz.GetTotalScore(periodStartTime));
  blitz.SetHighLevel(periodStartTime, highLevel);  // first: it may be what unlocks the boards
  blitz.SetTotalScore(periodStartTime, totalScore);

  BlitzLeaderboardManager& boards = BlitzLeaderboardManager::instance();
  boards.UpdateAllTimeLeaderboard(highLevel, totalScore);
  boards.UpdatePeriodicLeaderboard(periodStartTime, highLevel, totalScore);
  SessionManager::instance().SaveUserImmediately();
}

Quorvane::AnalyticsContext BlitzRunEnd::GetAnalyticsContext() const {
  const BlitzManager& blitz = BlitzManager::instance();
  return ValueMap{{"period", TimeUtil::FormatDate(TimeUtil::GetLocalDateTime(periodStartTime))},
                  {"currentLevel", level},
                  {"currentScore", score},
                  {"highLevel", blitz.GetHighLevel(periodStartTime)},
                  {"totalScore", blitz.GetTotalScore(periodStartTime)}};
}
