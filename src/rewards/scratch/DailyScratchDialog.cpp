/*
 * Shows one day's scratch card at a time and passes taps on its cells to DailyScratchManager,
 * which draws the loot and pays. Populate remembers the name of today's table and fills the tabs,
 * the card and the texts; choosing a tab replaces the card but not that name. OnFrame compares the
 * name with the manager's active one and closes the dialog once another day has begun. Cells count
 * from 1, days and tabs from 0.
 */
#include "rewards/scratch/DailyScratchDialog.h"

#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/display/RewardCell.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Particles.h"
#include "engine/text/Label.h"
#include "rewards/RewardFlights.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "rewards/scratch/DailyScratcherCell.h"
#include "save/analytics/AnalyticsHelper.h"
#include "ui/narrator/NarratorRemark.h"
#include "ui/tutorials/TutorialManager.h"

REGISTER_TYPE(DailyScratchDialog)

namespace {

DailyScratchManager& Cards() {
  return DailyScratchManager::instance();
}

std::string Text(const char* name, const LocalizationManager::Replacements& replacements) {
  return LocalizationManager::instance().GetPrefixedText("DailyScratcher_", name, replacements);
}

}  // namespace

void DailyScratchDialog::OnCreate() {
  BaseCellLayoutDialog::OnCreate();
  // A reset clears the saved cards behind the cells on show. It may also leave the same table
  // active, as when the first day is missed, and then the name check in OnFrame would not notice.
  DailyScratchManager::resetDailyScratcherEvent.Add(*this, [this] { OnCloseButtonClick(); });
}

void DailyScratchDialog::Populate(std::string origin) {
  m_origin = std::move(origin);
  // Must be set before the first OnFrame, which would otherwise take the card for an old one and
  // close the dialog.
  m_lootTableName = Cards().GetActiveDailyScratcherName();
  Quorvane::AnalyticsHelper::TrackNavActionEvent(m_origin, "DailyScratchDialog", "", "impression");

  SetDefaultTitleText();
  PopulateTabs();
  PopulateScratchesCell(m_lootTableName);
  RefreshScratchersText();
  const int today = Cards().GetActiveDailyScratchIndex();
  RefreshTimer(today);
  ResfreshLockPanel(today);
  TutorialManager::instance().TryActivateTutorial("DailyScratch");
}

void DailyScratchDialog::OnFrame() {
  if (!m_refreshClock.IsDue()) return;
  if (!IsStillActive()) {
    AddBreadcrumb("Update");
    OnCloseButtonClick();
  }
  RefreshScratchersText();
}

bool DailyScratchDialog::IsStillActive() const {
  return m_lootTableName == Cards().GetActiveDailyScratcherName();
}

void DailyScratchDialog::RefreshScratchersText() {
  if (!messageText) return;
  // One label serves two countdowns: from 1 second up it is the wait for the next card, otherwise
  // the time left to play this one.
  const int64_t wait = Cards().GetTimeRemainingUntilNextClaim();
  const std::string time =
      LocalizationManager::instance().FormatTime(wait >= 1 ? wait : Cards().GetRemainingOpenTime());
  messageText->SetText(Text(wait >= 1 ? "AlreadyClaimed" : "ReadyToClaim", {{"time", time}}));
}

// --- days

void DailyScratchDialog::PopulateTabs() {
  if (!dailyScratcherCellLayout) return;
  DailyScratcherCellLayout::CellDatas tabs(Cards().GetLootTableNames().size());
  for (int day = 0; auto& tab : tabs) {
    tab = std::make_shared<DailyScratcherCellData>();
    tab->index = day++;
    // The callbacks hold a bare pointer to the dialog, so the tabs must not call them after it is
    // gone.
    tab->onSelectedCallBack = [this](int index) { OnTabButtonClick(index); };
  }
  dailyScratcherCellLayout->PopulateCells(tabs);
}

void DailyScratchDialog::OnTabButtonClick(int lootTableIndex) {
  if (const std::string table = Cards().GetLootTableName(lootTableIndex); !table.empty())
    PopulateScratchesCell(table);
  else
    Log::Warning(
        "Cannot populate scratchers; lootTableName is not set for index " + std::to_string(lootTableIndex),
        this);
  RefreshTimer(lootTableIndex);
  ResfreshLockPanel(lootTableIndex);
}

/// Names and marks the day that is shown; only today's has a countdown.
void DailyScratchDialog::RefreshTimer(int lootTableIndex) {
  // The number of loots is both the side of the grid and how often a loot must show to win, hence
  // the count in the title.
  const int side = Cards().GetRewardCount(Cards().GetLootTableName(lootTableIndex));
  if (dayTitle)
    dayTitle->SetText(
        Text("DayTitle", {{"day", std::to_string(lootTableIndex + 1)}, {"count", std::to_string(side)}}));
  if (dailyScratcherCellLayout)
    for (const auto& tab : dailyScratcherCellLayout->GetCells())
      if (tab && tab->data) tab->SetShown(tab->data->index == lootTableIndex);
  SetActive(messageText, lootTableIndex == Cards().GetActiveDailyScratchIndex(), /*suppressDebugLog=*/true);
}

void DailyScratchDialog::ResfreshLockPanel(int lootTableIndex) {
  // With day 2 active, tabs 3 and up are covered, while 0 to 2 stay open to view.
  if (lockedPanel) lockedPanel->SetActive(Cards().GetActiveDailyScratchIndex() < lootTableIndex);
}

// --- the card

void DailyScratchDialog::PopulateScratchesCell(const std::string& lootTableName) {
  // Comes to 0 for a table without loots, which leaves the card without cells.
  CellDatas cells(Cards().GetCellCount(lootTableName));
  for (int index = 1; auto& cell : cells) {
    cell = std::make_shared<DailyScratchCellData>();
    cell->index = index++;
    cell->lootTableName = lootTableName;
    cell->clickListener = [this](DailyScratchCell& tapped) { OnDailyScratchCellClick(tapped); };
  }
  FitGrid(Cards().GetRewardCount(lootTableName));
  PopulateCells(cells);
  if (rewardCellLayout) rewardCellLayout->PopulateCells(Cards().GetRewards(lootTableName));
}

/// Cards of every size fill the same square.
void DailyScratchDialog::FitGrid(int side) {
  auto* grid = cellLayout ? dynamic_cast<GridGroup*>(cellLayout->layoutGroup.get()) : nullptr;
  if (!grid || side < 1) return;
  grid->SetColumns(side);
  // A place 600 units wide gives cells of 200 for 3 loots and of 150 for 4.
  grid->SetCellSize(grid->Place().Size() / float(side));
}

void DailyScratchDialog::OnDailyScratchCellClick(DailyScratchCell& cell) {
  // A copy, so that the name does not depend on the cell's data once RefreshCells has run.
  const std::string table = cell.data->lootTableName;
  // The manager has stored the loot by the time this returns true, so the refresh below can show
  // it. On false the cell stays covered.
  if (!Cards().TryRevealLoot(table, cell.data->index, {{"origin", m_origin}}, &cell.Owner())) return;
  if (remark) remark->Leave();
  RefreshCells();
  cell.Reveal();
  AudioManager::instance().PlayEffect("Scratch_Reveal");
  // A paid card refuses further draws, so getting here with a prize means that this very tap won
  // it, and the celebration runs once for a card.
  if (Cards().HasRewardedLoot(table)) Celebrate(cell);
}

void DailyScratchDialog::Celebrate(DailyScratchCell& lastCell) {
  RefreshScratchersText();
  AudioManager::instance().PlayEffect("Scratch_Win");
  if (winParticles) winParticles->Restart();
  // The cell that completes the count shows the winning loot, so its reward is the one to send
  // flying.
  RewardFlights::LaunchIfGems(lastCell.reward(), lastCell.Owner());
}
