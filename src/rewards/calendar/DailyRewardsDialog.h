/*
 * Declares the dialog that shows the calendar and claims from it. Populate comes first: it sets
 * the origin and the closing rule that a later claim uses, and selects the day from which Refresh
 * moves on.
 */
#pragma once

#include <string>

#include "foundation/time/RefreshClock.h"
#include "rewards/calendar/DailyRewardCell.h"
#include "ui/cells/BaseCellLayoutDialog.h"

class ProgressBarBehaviour;

/// The calendar, with the day that is next marked, and a button to claim it or the time until then.
class DailyRewardsDialog
    : public BaseCellLayoutDialog<DailyRewardCellLayout, DailyRewardCell, DailyRewardCellData> {
 public:
  Ref<ProgressBarBehaviour> progressBar;
  Ref<ScrollView> scrollRect;
  Ref<Button> claimButton;
  Ref<SceneObject> timerPanel;
  Ref<Label> timerText;

  void Populate(std::string origin, bool closeOnClaim);
  // When forced, it also scrolls to the next day and refreshes all cells.
  void Refresh(bool forceRefresh);
  void RefreshTimer();
  void SelectDailyReward(int day, bool scrollToCell);
  void OnClaimButtonClick();

  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(DailyRewardsDialog, (BaseCellLayoutDialog),
                       (progressBar, scrollRect, claimButton, timerPanel, timerText, OnClaimButtonClick), (),
                       ())

 private:
  std::string m_origin;
  bool m_closeOnClaim = false;
  // Kept so that its mark can be taken off when another day is selected.
  Ref<DailyRewardCell> m_selectedCell;
  RefreshClock m_refreshClock;
};
