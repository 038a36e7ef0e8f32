#pragma once

#include <memory>
#include <string>
#include <vector>

class LeaderboardEntryModel;
class LeaderboardModel;

/// The top page and, for a player who has a rank below it, the rows around that player. No rank comes twice,
/// and an empty row stands for the ranks that lie between.
std::vector<std::shared_ptr<LeaderboardEntryModel>> GetLeaderboardRows(const LeaderboardModel& board,
                                                                       const std::string& playerId);
