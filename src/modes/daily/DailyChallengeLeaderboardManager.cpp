/*
 * Forms the name of a day's board from the configured prefix, and posts to that board or looks up
 * the player's own row on it.
 */
#include "modes/daily/DailyChallengeLeaderboardManager.h"

#include "economy/conditions/RegisterFeature.h"

REGISTER_TYPE(DailyChallengeLeaderboardConfig)
REGISTER_TYPE(DailyChallengeLeaderboardScore)
REGISTER_FEATURE(DailyChallengeLeaderboardManager)

void DailyChallengeLeaderboardManager::UpdateDailyLeaderboard(DateTime date, int progressValue,
                                                              int scoreValue) {
  // Post asks CanPost; whether the board is enabled and unlocked is asked here.
  if (IsEnabledAndUnlocked())
    Post("daily leaderboard", GetDailyLeaderboardName(date), progressValue, scoreValue);
}

std::string DailyChallengeLeaderboardManager::GetDailyLeaderboardName(DateTime date) const {
  // Only the day of the month is added: a prefix "Daily" gives "Daily7" on 7 March and on 7 April
  // alike.
  if (GetConfig() && !config()->dailyLeaderboardPrefix.empty())
    return config()->dailyLeaderboardPrefix + std::to_string(date.Day());
  Log::Warning("Cannot get daily leaderboard name; leaderboard prefix is null or empty.", this);
  return "";
}

std::shared_ptr<LeaderboardEntryModel> DailyChallengeLeaderboardManager::GetDailyCurrentUserLeaderboardEntry(
    DateTime date) const {
  return GetOwnRow(GetDailyLeaderboardName(date));
}
