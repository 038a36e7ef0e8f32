/*
 * Lays out time steps as cells, with texts for the result and a button that undoes the whole
 * shift.
 */
#pragma once

#include <array>

#include "foundation/time/RefreshClock.h"
#include "tools/debug/TimeTravelCell.h"
#include "ui/cells/BaseCellLayoutDialog.h"

/// Moves server time for this player, and with it every timer, period and calendar.
class TimeTravelDialog
    : public BaseCellLayoutDialog<TimeTravelCellLayout, TimeTravelCell, TimeTravelCell::CellData> {
 public:
  static constexpr int HOUR = 3600, DAY = 24 * HOUR;
  // In seconds, each length as a pair of past and future: an hour, 8 hours, a day, 7 days and 30
  // days. The largest, 2,592,000, fits the int that a cell's duration is held in.
  static constexpr std::array DURATIONS{-HOUR, HOUR,     -8 * HOUR, 8 * HOUR,  -DAY,
                                        DAY,   -7 * DAY, 7 * DAY,   -30 * DAY, 30 * DAY};

  Ref<Label> timeTravelText, studioTimeText;
  Ref<Button> resetButton;

  void Populate();
  void Refresh();
  void OnCellClicked() { Refresh(); }
  void OnResetButtonClick();
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(TimeTravelDialog, (BaseCellLayoutDialog),
                       (timeTravelText, studioTimeText, resetButton, OnResetButtonClick), (), ())

 private:
  RefreshClock m_refreshClock;
};
