#pragma once

#include "modes/common/leaderboards/BasePeriodicLeaderboardDialog.h"
#include "modes/common/leaderboards/LevelLeaderboardEntryCell.h"
#include "modes/events/leaderboard/EventLeaderboardManager.h"
#include "ui/leaderboard/BaseLeaderboardEntryCellLayout.h"

class EventLeaderboardEntryCell : public LevelLeaderboardEntryCell {
 public:
  Ref<Image> mechanicIcon;  ///< of the activated event's theme

  void Populate(std::shared_ptr<LeaderboardEntryModel> entry) override;

  BOOST_DESCRIBE_CLASS(EventLeaderboardEntryCell, (LevelLeaderboardEntryCell), (mechanicIcon), (), ())
};

class EventLeaderboardEntryCellLayout : public BaseLeaderboardEntryCellLayout<EventLeaderboardEntryCell> {
  BOOST_DESCRIBE_CLASS(EventLeaderboardEntryCellLayout, (BaseLeaderboardEntryCellLayout), (), (), ())
};

/// The board of the activated event, and that of all time.
class EventLeaderboardDialog
    : public BasePeriodicLeaderboardDialog<EventLeaderboardEntryCellLayout, EventLeaderboardEntryCell,
                                           EventLeaderboardManager> {
  BOOST_DESCRIBE_CLASS(EventLeaderboardDialog, (BasePeriodicLeaderboardDialog), (), (), ())

 private:
  int64_t GetSecondsLeft() const override;
  void RefreshEveryInterval() override;
  void OnStart() override { HideWhatComesAtTheEnd(); }

  void HideWhatComesAtTheEnd();  ///< from the board of an event that has none
};
