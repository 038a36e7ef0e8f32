#include "modes/blitz/leaderboard/BlitzLeaderboardDialog.h"

#include "engine/core/Describe.h"
#include "modes/blitz/BlitzManager.h"
#include "modes/blitz/leaderboard/BlitzLeaderboardManager.h"

REGISTER_TYPE(BlitzLeaderboardEntryCell)
REGISTER_TYPE(BlitzLeaderboardEntryCellLayout)
REGISTER_TYPE(BlitzLeaderboardDialog)

PeriodicLeaderboards& BlitzLeaderboardDialog::GetBoards() const {
  return BlitzLeaderboardManager::instance();
}

int64_t BlitzLeaderboardDialog::GetSecondsLeft() const {
  return BlitzManager::instance().GetTimeRemainingUntilPeriodExpiration();
}
