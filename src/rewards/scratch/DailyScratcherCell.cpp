/*
 * Draws the tab of one day and passes its taps on. Populate hands the data to the base cell, then
 * picks background, label and foil by the day's index. SetShown switches the ring independently of
 * that, and OnClick calls the callback before it reports the tap.
 */
#include "rewards/scratch/DailyScratcherCell.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "save/analytics/AnalyticsHelper.h"

REGISTER_TYPE(DailyScratcherCell)
REGISTER_TYPE(DailyScratcherCellLayout)

std::shared_ptr<Sprite> DailyScratcherCell::LoadFoil(int dayIndex) {
  // Indices start at 0 and sprite suffixes at 1, so index 0 asks for suffix "1".
  return SpriteManager::instance().LoadPrefixedSprite("DailyScratcher_Day", std::to_string(dayIndex + 1));
}

void DailyScratcherCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  if (!data) return;
  const int day = data->index, today = DailyScratchManager::instance().GetActiveDailyScratchIndex();
  // With today at 2, indices 0 and 1 take the past colour, 2 the present one and 3 the future one.
  if (background)
    background->SetColor(day < today    ? pastScratcherDayBackground
                         : day == today ? presentScratcherDayBackground
                                        : futureScratcherDayBackground);
  if (label)
    label->SetText(
        LocalizationManager::instance().GetText("DailyScratcher_Day", {{"day", std::to_string(day + 1)}}));
  if (icon) icon->SetSprite(LoadFoil(day));
}

void DailyScratcherCell::SetShown(bool isShown) {
  if (shownRing) shownRing->SetActive(isShown);
}

void DailyScratcherCell::OnClick() {
  if (!data) return;
  if (data->onSelectedCallBack) data->onSelectedCallBack(data->index);
  Quorvane::AnalyticsHelper::TrackNavActionEvent(
      "DailyScratchTab_" + DailyScratchManager::instance().GetLootTableName(data->index),
      "DailyScratcherCell", "", "clicked");
}
