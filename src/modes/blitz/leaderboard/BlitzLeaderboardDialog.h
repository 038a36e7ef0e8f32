/*
 * Ties the shared periodic leaderboard dialog to the blitz by naming its row layout, row and
 * manager as template arguments. Only the seconds left are supplied here; all other behaviour is
 * inherited.
 */
#pragma once

#include "modes/blitz/leaderboard/BlitzLeaderboardManager.h"
#include "modes/common/leaderboards/BasePeriodicLeaderboardDialog.h"
#include "modes/common/leaderboards/LevelLeaderboardEntryCell.h"
#include "ui/leaderboard/BaseLeaderboardEntryCellLayout.h"

/* It adds no behaviour, but gives the blitz a row type of its own to register. */
class BlitzLeaderboardEntryCell : public LevelLeaderboardEntryCell {
  BOOST_DESCRIBE_CLASS(BlitzLeaderboardEntryCell, (LevelLeaderboardEntryCell), (), (), ())
};

class BlitzLeaderboardEntryCellLayout : public BaseLeaderboardEntryCellLayout<BlitzLeaderboardEntryCell> {
  BOOST_DESCRIBE_CLASS(BlitzLeaderboardEntryCellLayout, (BaseLeaderboardEntryCellLayout), (), (), ())
};

class BlitzLeaderboardDialog
    : public BasePeriodicLeaderboardDialog<BlitzLeaderboardEntryCellLayout, BlitzLeaderboardEntryCell,
                                           BlitzLeaderboardManager> {
  BOOST_DESCRIBE_CLASS(BlitzLeaderboardDialog, (BasePeriodicLeaderboardDialog), (), (), ())

 private:
  int64_t GetSecondsLeft() const override;
};
