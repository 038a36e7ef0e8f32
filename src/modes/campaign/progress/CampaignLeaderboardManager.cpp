/*
 * Forms a world's board name from the configured prefix and the world's name. Posting and reading
 * the user's own entry both go through that name, so they meet on the same board.
 */
#include "modes/campaign/progress/CampaignLeaderboardManager.h"

#include "economy/conditions/RegisterFeature.h"

REGISTER_TYPE(CampaignLeaderboardConfig)
REGISTER_TYPE(CampaignLeaderboardScore)
REGISTER_FEATURE(CampaignLeaderboardManager)

void CampaignLeaderboardManager::UpdateLeaderboard(const std::string& worldName, int marksValue,
                                                   int scoreValue) const {
  // Nothing is posted while the feature is off or locked.
  if (IsEnabledAndUnlocked()) Post("leaderboard", GetLeaderboardName(worldName), marksValue, scoreValue);
}

std::string CampaignLeaderboardManager::GetLeaderboardPrefix() const {
  const auto& document = GetConfig();
  // A missing document looks like an empty prefix, which GetLeaderboardName refuses.
  return document ? document->leaderboardPrefix : "";
}

std::string CampaignLeaderboardManager::GetLeaderboardName(const std::string& worldName) const {
  // Logs which part is missing and gives the empty name that stands for failure.
  const auto lacks = [this](const std::string& part) {
    Log::Warning("Cannot get leaderboard name; " + part + " is null or empty.", this);
    return std::string();
  };
  if (worldName.empty()) return lacks("worldName");
  const std::string prefix = GetLeaderboardPrefix();
  // The two are joined with nothing between them, so a separator has to be part of the prefix:
  // "camp_" and "north" give "camp_north".
  return prefix.empty() ? lacks("leaderboard prefix") : prefix + worldName;
}

std::shared_ptr<LeaderboardEntryModel> CampaignLeaderboardManager::GetCurrentUserLeaderboardEntry(
    const std::string& worldName) const {
  return GetOwnRow(GetLeaderboardName(worldName));
}
