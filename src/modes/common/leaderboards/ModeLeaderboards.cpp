/*
 * Decides whether a mode's boards are open to the player, and posts to them. The config is looked
 * up through FindConfig at each use; without one the boards count as disabled, the limits are 0
 * and there are no prerequisites. Post asks CanPost first, then packs progress and score into one
 * value for the LeaderboardManager.
 */
#include "modes/common/leaderboards/ModeLeaderboards.h"

#include <fmt/format.h>

#include "economy/conditions/PrerequisiteHelper.h"
#include "save/leaderboards/LeaderboardManager.h"
#include "save/user/UserManager.h"

bool ModeLeaderboards::IsEnabled() const {
  // The order matters: without a config there are no prereqs to read.
  return FindConfig() && PrerequisiteHelper::CheckPrerequisites(FindConfig()->prereqs);
}

bool ModeLeaderboards::IsUnlocked() const {
  return !UserManager::instance().IsCheater();
}

bool ModeLeaderboards::CanPost() const {
  // Cheaters are tested here as well, so that posting doesn't rest on what IsUnlocked lets
  // through.
  return IsEnabledAndUnlocked() && !UserManager::instance().IsCheater();
}

Prerequisites ModeLeaderboards::GetPrerequisites() const {
  return FindConfig() ? FindConfig()->prereqs : Prerequisites();
}

int ModeLeaderboards::GetGlobalMaxResults() const {
  return FindConfig() ? FindConfig()->globalMaxResults : 0;
}

int ModeLeaderboards::GetAroundPlayerMaxResults() const {
  return FindConfig() ? FindConfig()->aroundPlayerMaxResults : 0;
}

void ModeLeaderboards::Post(const char* what, const std::string& leaderboardName, int progressValue,
                            int scoreValue) const {
  // Not being allowed to post is an ordinary state and passes in silence, while a missing name is
  // logged.
  if (!CanPost()) return;
  if (leaderboardName.empty())
    return Log::Warning(fmt::format("Cannot update {}; leaderboardName is null or empty.", what));
  Log::Info("Updating " + leaderboardName + " leaderboard.");
  LeaderboardManager::instance().UpdateLeaderboard(leaderboardName, Pack(progressValue, scoreValue));
}

std::shared_ptr<LeaderboardEntryModel> ModeLeaderboards::GetOwnRow(const std::string& leaderboardName) {
  // An empty name gives no row, and the manager isn't asked.
  if (leaderboardName.empty()) return nullptr;
  return LeaderboardManager::instance().GetCurrentUserLeaderboardEntry(leaderboardName);
}
