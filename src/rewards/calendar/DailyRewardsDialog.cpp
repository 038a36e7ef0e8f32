/*
 * Fills the calendar from the manager and keeps it in step. Populate builds the cells and selects
 * the next day; a claim then refreshes what it changed, and OnFrame redoes the button and the
 * waiting time whenever the clock is due. Day and wait are asked of the manager each time, not
 * kept here.
 */
#include "rewards/calendar/DailyRewardsDialog.h"

#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "rewards/calendar/DailyRewardManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(DailyRewardsDialog)

static DailyRewardManager& Calendar() {
  return DailyRewardManager::instance();
}

void DailyRewardsDialog::Populate(std::string origin, bool closeOnClaim) {
  m_origin = std::move(origin);
  m_closeOnClaim = closeOnClaim;
  SetDefaultTitleText();

  const int count = Calendar().GetRewardsCount(), nextDay = Calendar().GetNextClaimDay();
  if (progressBar) {
    if (const auto last = Calendar().GetReward(count - 1)) progressBar->SetIconSprite(last->GetIcon());
    progressBar->displayWholeNumbers = true;
    progressBar->SetMaxValue(float(count));
    // Counts the waiting day too: with day 3 next of 7 rewards, the bar stands at 4 of 7.
    progressBar->SetCurrentValue(float(nextDay + 1));
  }
  CellDatas days;
  for (int day = 0; day < count; ++day) days.push_back(std::make_shared<DailyRewardCellData>(day));
  PopulateCells(days);
  // Must follow PopulateCells, as it looks for the day among the cells.
  SelectDailyReward(nextDay, /*scrollToCell=*/true);
  RefreshTimer();
}

void DailyRewardsDialog::OnFrame() {
  if (m_refreshClock.IsDue()) RefreshTimer();
}

void DailyRewardsDialog::Refresh(bool forceRefresh) {
  const int day = Calendar().GetNextClaimDay();
  if (progressBar) progressBar->SetTweenValue(float(day + 1));
  // After a claim this is still the claimed day's cell, which gets its mark before the selection
  // moves on.
  if (m_selectedCell) m_selectedCell->Refresh();
  SelectDailyReward(day, /*scrollToCell=*/forceRefresh);
  // Day 0 means that the calendar has begun again, so the claimed marks of all days must go.
  if (day == 0 || forceRefresh) RefreshCells();
}

void DailyRewardsDialog::RefreshTimer() {
  const int64_t wait = Calendar().GetTimeRemainingUntilNextClaim();
  if (claimButton) claimButton->SetInteractable(wait < 1);
  if (timerPanel) timerPanel->SetActive(wait >= 1);
  if (timerText && wait >= 1) timerText->SetText(LocalizationManager::instance().FormatTime(wait));
}

void DailyRewardsDialog::SelectDailyReward(int day, bool scrollToCell) {
  if (m_selectedCell) m_selectedCell->IsSelected(false);
  if (DailyRewardCell* cell = GetCell(std::to_string(day))) {
    m_selectedCell = cell;
    cell->IsSelected(true);
  }
  if (m_selectedCell && scrollRect && scrollToCell) scrollRect->ScrollTo(m_selectedCell->Owner());
}

void DailyRewardsDialog::OnClaimButtonClick() {
  // Comes before the claim, so the dialog closes even when the claim is refused.
  if (m_closeOnClaim) Close(/*skipTween=*/false);
  if (!Calendar().TryClaimReward(m_origin)) return;
  AudioManager::instance().PlayEffect("Collect_Inbox");
  Refresh(/*forceRefresh=*/false);
  // Not left to the clock, so that the button and the timer show the new wait at once.
  RefreshTimer();
}
