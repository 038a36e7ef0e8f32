/*
 * Turns backend rows into entries and keeps the latest list of each kind, together with the
 * player's own row. That row is found by comparing ids with the one PlayFabManager holds at that
 * moment.
 */
#include "save/leaderboards/LeaderboardModel.h"

#include "engine/core/Describe.h"
#include "save/backend/PlayFabManager.h"
#include "save/names/DisplayNameHelper.h"

REGISTER_TYPE(LeaderboardEntryModel)
REGISTER_TYPE(LeaderboardModel)

static std::shared_ptr<LeaderboardEntryModel> FindOwnRow(const LeaderboardEntries& rows) {
  if (!rows) return nullptr;
  for (const auto& row : *rows)
    if (row->playFabId == PlayFabManager::instance().playFabId) return row;
  return nullptr;
}

// Rows count from 0 and entries from 1: row 0 with a value of 120 gets position 1. A value of 0 or
// less gets position 0, which stands for unranked.
LeaderboardEntryModel::LeaderboardEntryModel(const LeaderboardRow& row)
    : playFabId(row.PlayFabId),
      position(row.StatValue > 0 ? row.Position + 1 : 0),
      score(row.StatValue),
      avatarUrl(row.Profile ? row.Profile->AvatarUrl : ""),
      displayName(DisplayNameHelper::GetLeaderboardDisplayName(row.DisplayName, row.PlayFabId)) {}

void LeaderboardModel::SetGlobalEntries(LeaderboardEntries rows) {
  globalEntries = std::move(rows);
  if (auto own = FindOwnRow(globalEntries)) currentUserEntry = std::move(own);
}

void LeaderboardModel::SetFriendEntries(LeaderboardEntries rows) {
  // The player's row is not looked for here, so `currentUserEntry` stays as an earlier read left
  // it.
  friendEntries = std::move(rows);
}

void LeaderboardModel::SetAroundPlayerEntries(LeaderboardEntries rows) {
  aroundPlayerEntries = std::move(rows);
  TakeCurrentUserEntry(aroundPlayerEntries);
}

void LeaderboardModel::SetFriendAroundPlayerEntries(LeaderboardEntries rows) {
  friendAroundPlayerEntries = std::move(rows);
  TakeCurrentUserEntry(friendAroundPlayerEntries);
}

void LeaderboardModel::TakeCurrentUserEntry(const LeaderboardEntries& rows) {
  currentUserEntry = FindOwnRow(rows);
  if (!currentUserEntry) Log::Warning("Failed to find current user entry in leaderboard " + name + ".");
}
