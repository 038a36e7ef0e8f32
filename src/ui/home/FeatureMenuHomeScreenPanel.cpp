/*
 * Fills a home page with a card for each mode and keeps the cards current. Populate hands their
 * data to the layout in a fixed order, OnFrame refreshes them when the pace says so, and a swap of
 * the event schedule renews the event's card alone.
 */
#include "ui/home/FeatureMenuHomeScreenPanel.h"

#include "engine/core/Describe.h"
#include "modes/events/UserEventManager.h"
#include "ui/home/FeatureMenuCellLayout.h"

REGISTER_TYPE(FeatureMenuHomeScreenPanel)
REGISTER_TYPE(FeatureMenuHomeScreenPanelFeatureButton)
REGISTER_TYPE(FeatureMenuHomeScreenPanelFeatureBadge)

using Menu = FeatureMenuCellLayout;

void FeatureMenuHomeScreenPanel::OnCreate() {
  BaseHomeScreenPanel::OnCreate();
  UserEventManager::onEventScheduleSwap.Add(*this, &FeatureMenuHomeScreenPanel::OnEventExpire);
}

Routine FeatureMenuHomeScreenPanel::Populate(int index) {
  // Awaited first, so the index is set and the lock panel filled before the cards are made.
  co_await BaseHomeScreenPanel::Populate(index);
  PopulateFeatureMenuCells();
  co_await NextFrame();
}

void FeatureMenuHomeScreenPanel::PopulateFeatureMenuCells() {
  if (!featureMenuCellLayout)
    return Log::Warning("Cannot populate feature menu cellls; featureMenuCellLayout is null.", this);
  Menu::CellDatas cellDatas;
  for (const char* type :
       {Menu::DAILY_CHALLENGE_CELL, Menu::BLITZ_CELL, Menu::CAMPAIGN_CELL, Menu::USER_EVENT_CELL})
    cellDatas.push_back(std::make_shared<FeatureMenuCellData>(type));
  featureMenuCellLayout->PopulateCells(cellDatas);
}

// Pages out of sight are active too, so the cards are refreshed even while another page is shown.
void FeatureMenuHomeScreenPanel::OnFrame() {
  if (m_pace.IsDue()) RefreshFeatureMenuCells();
}

void FeatureMenuHomeScreenPanel::RefreshFeatureMenuCells() {
  if (featureMenuCellLayout) featureMenuCellLayout->RefreshCells();
}

int FeatureMenuHomeScreenPanel::GetBadgeCount() const {
  if (!featureMenuCellLayout) return 0;
  int count = 0;
  for (const auto& cell : featureMenuCellLayout->GetCells())
    if (cell) count += cell->GetBadgeCount();
  return count;
}

void FeatureMenuHomeScreenPanel::OnEventExpire() {
  if (!featureMenuCellLayout) return;
  // The data is made first because its id finds the card: one that exists is filled again in
  // place, otherwise a card is added.
  const auto cellData = std::make_shared<FeatureMenuCellData>(Menu::USER_EVENT_CELL);
  if (BaseFeatureMenuCell* cell = featureMenuCellLayout->GetCell(cellData->GetId()))
    cell->Populate(cellData);
  else
    featureMenuCellLayout->AddCell(cellData);
}
