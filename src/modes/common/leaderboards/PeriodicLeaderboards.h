#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/core/Value.h"

class LeaderboardEntryModel;
struct PeriodicLeaderboardConfig;

/// All of a PeriodicLeaderboardManager that does not depend on the mode's classes.
namespace PeriodicLeaderboards {

inline constexpr const char* TITLE_DATA_KEY = "Leaderboards_PeriodicBlitz";
/// Real seconds after which a read counts as lost: one that fails is never announced.
inline constexpr double READ_TIMEOUT = 60;

using BoardNumbers = std::map<DayOfWeek, int>;
/// From the title data. They stay as they were, with a warning, when it has none.
void ReadBoardNumbers(std::shared_ptr<BoardNumbers>& numbers);

/// What a mode's prize is called in the inbox, in its economy row and on the backend.
struct PrizeLabel {
  std::string boardName;  ///< as the player knows it
  std::vector<std::string> inboxTags;
  std::string rowType;
  std::optional<ValueMap> rowContext;
  std::string playerEvent;
  ValueMap playerEventBody;  ///< the row, the tier and the rewards are added
};
int SendPrize(const PeriodicLeaderboardConfig& config, const LeaderboardEntryModel& ownRow, PrizeLabel label);
void AnnouncePrize(const std::string& place, std::vector<std::string> inboxTags);

}  // namespace PeriodicLeaderboards
