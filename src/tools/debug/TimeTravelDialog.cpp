/*
 * Builds a cell for each fixed time step and shows the current offset and studio time. The texts
 * are refreshed after a click, after a reset and whenever the refresh clock is due.
 */
#include "tools/debug/TimeTravelDialog.h"

#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"

REGISTER_TYPE(TimeTravelDialog)

void TimeTravelDialog::Populate() {
  CellDatas steps;
  for (const int duration : DURATIONS) {
    auto& step = *steps.emplace_back(std::make_shared<TimeTravelCell::CellData>());
    step.duration = duration;
    // The cell has already moved the time when this runs, so refreshing is all that is left to do.
    step.clickListener = Bound(*this, [this] { OnCellClicked(); });
  }
  PopulateCells(steps);
  Refresh();
}

void TimeTravelDialog::Refresh() {
  const int64_t offset = TimeManager::instance().GetTimeTravelDuration();
  SetText(timeTravelText, "Time Travel: " + TimeTravelCell::FormatDuration(offset));
  SetText(studioTimeText, "Studio Time: " + TimeHelper::GetStudioDateTime().ToString());
  // With an offset of 0 there is nothing to reset.
  SetInteractable(resetButton, offset != 0);
}

void TimeTravelDialog::OnResetButtonClick() {
  TimeManager::instance().SetTimeTravelDuration(0);
  Refresh();
}

void TimeTravelDialog::OnFrame() {
  // Studio time moves on by itself, so the text would go stale without this.
  if (m_refreshClock.IsDue()) Refresh();
}
