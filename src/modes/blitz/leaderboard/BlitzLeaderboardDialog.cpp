/*
 * Registers the dialog's types and takes its countdown from the time that the current blitz period
 * has left.
 */
#include "modes/blitz/leaderboard/BlitzLeaderboardDialog.h"

#include "engine/core/Describe.h"
#include "modes/blitz/BlitzManager.h"

REGISTER_TYPE(BlitzLeaderboardEntryCell)
REGISTER_TYPE(BlitzLeaderboardEntryCellLayout)
REGISTER_TYPE(BlitzLeaderboardDialog)

int64_t BlitzLeaderboardDialog::GetSecondsLeft() const {
  return BlitzManager::instance().GetTimeRemainingUntilPeriodExpiration();
}
