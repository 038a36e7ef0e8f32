/*
 * Labels a button with its time step and, on a click, shifts the game's time by that step and
 * tells the listener.
 */
#include "tools/debug/TimeTravelCell.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/time/TimeManager.h"

REGISTER_TYPE(TimeTravelCell)
REGISTER_TYPE(TimeTravelCellLayout)

std::string TimeTravelCell::FormatDuration(int64_t seconds) {
  return LocalizationManager::instance().FormatTime(seconds, /*numSignificantUnits=*/0);
}

void TimeTravelCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  const int duration = data ? data->duration : 0;
  // Only a step forward is given its sign here: 3600 gets a "+", while 0 and negative steps are
  // shown as formatted.
  SetText(labelText, (duration > 0 ? "+" : "") + FormatDuration(duration));
}

void TimeTravelCell::OnClick() {
  if (!data) return;
  TimeManager::instance().TimeTravel(data->duration);
  // Called after the shift, so that a listener reads the new offset.
  if (data->clickListener) data->clickListener();
}
