/*
 * Copies the list of top entries and appends the neighbours to the copy, so the board's own lists
 * keep their length.
 */
#include "ui/leaderboard/LeaderboardRows.h"

#include <algorithm>

#include "save/leaderboards/LeaderboardModel.h"

using Rows = std::vector<std::shared_ptr<LeaderboardEntryModel>>;

static bool HasPlayer(const Rows& rows, const std::string& playerId) {
  return !playerId.empty() &&
         std::ranges::any_of(rows, [&](const auto& row) { return row && row->playFabId == playerId; });
}

static void AppendNeighbours(Rows& rows, const Rows& neighbours) {
  if (neighbours.empty() || !neighbours.front()) return;
  const int last = rows.empty() || !rows.back() ? 0 : rows.back()->position;
  // After a last rank of 10, neighbours from 11 follow directly; from 12 on, a spacer goes
  // between.
  if (neighbours.front()->position - last >= 2) rows.push_back(std::make_shared<LeaderboardEntryModel>());
  // Skips the overlap: neighbours 9 to 13 after rank 10 add 11 to 13.
  for (const auto& row : neighbours)
    if (row && row->position > last) rows.push_back(row);
}

Rows GetLeaderboardRows(const LeaderboardModel& board, const std::string& playerId) {
  Rows rows = board.globalEntries ? *board.globalEntries : Rows();
  if (board.currentUserEntry && board.aroundPlayerEntries && !HasPlayer(rows, playerId))
    AppendNeighbours(rows, *board.aroundPlayerEntries);
  return rows;
}
