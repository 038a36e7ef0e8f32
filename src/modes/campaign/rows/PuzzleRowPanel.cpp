/*
 * Keeps a fixed stack of row cells and feeds the level's rows through it. Populate fills the stack
 * from row 0, and UpdateRows then picks the lowest cell as the current one. DropCurrentRow hides
 * that row's slots, lets the whole stack fall by one row height, refills the dropped cell with the
 * next row of the level and sorts it to the top. RefreshCurrentRow copies the selected tiles and
 * hinted letters from the plate into the current slots.
 */
#include "modes/campaign/rows/PuzzleRowPanel.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "modes/campaign/progress/PuzzleLevelConfig.h"
#include "plate/plate/BasePlateEntry.h"
#include "plate/plate/PlateTilePanel.h"

REGISTER_TYPE(PuzzleRowPanel)

void PuzzleRowPanel::Populate(std::shared_ptr<PuzzleLevelConfig> levelConfig, Ref<PlateTilePanel> tilePanel) {
  m_levelConfig = std::move(levelConfig);
  m_tilePanel = std::move(tilePanel);
  m_nextRowIndex = 0;
  m_isDroppingRow = false;

  PuzzleRowCellLayout::CellDatas rows;
  // A short level gives fewer cells than totalRows, since rows that don't exist are left out.
  for (int i = 0; i < totalRows; ++i)
    if (auto row = GenerateCellData()) rows.push_back(std::move(row));
  if (rowCellLayout) rowCellLayout->PopulateCells(rows);
  UpdateRows();
}

std::shared_ptr<PuzzleRowCellData> PuzzleRowPanel::GenerateCellData() {
  const PuzzleLevelConfig::Row* names = m_levelConfig ? m_levelConfig->GetRow(m_nextRowIndex) : nullptr;
  if (!names) return nullptr;

  auto row = std::make_shared<PuzzleRowCellData>();
  // The counter moves on only when a row was found, so a null result uses up no index.
  row->index = m_nextRowIndex++;
  row->isRepeatedRow = m_levelConfig->IsRepeatedRow(row->index);
  row->slotMechanicNames = *names;
  return row;
}

/// The order of the rows and the place of the stack change in one frame, or the rows would jump.
void PuzzleRowPanel::UpdateRows() {
  // A fall still running would overwrite the position set next, so it is stopped first.
  m_fall.Cancel();
  UpdateRowLayoutPosition(0);

  const Rows rows = GetRows(/*ascendingOrder=*/true);
  m_currentRow = rows.empty() ? nullptr : rows.front();
  for (int position = 0; const Ref<PuzzleRowCell>& row : rows) {
    // With activeRows at 4, positions 0 to 3 are active, the current row included.
    row->ToggleActive(position++ < activeRows);
    row->ShowAsCurrent(row == m_currentRow);
  }
}

PuzzleRowPanel::Rows PuzzleRowPanel::GetRows(bool ascendingOrder) const {
  Rows rows = rowCellLayout ? rowCellLayout->GetCells() : Rows();
  // The layout holds the highest row first, so reversing puts the current one in front.
  if (ascendingOrder) std::ranges::reverse(rows);
  return rows;
}

PuzzleRowPanel::Rows PuzzleRowPanel::GetActiveRows() const {
  Rows rows = GetRows(/*ascendingOrder=*/true);
  std::erase_if(rows, [](const Ref<PuzzleRowCell>& row) { return !row || !row->isActive(); });
  return rows;
}

// --- the current row

PuzzleRowCell::Cells PuzzleRowPanel::GetCurrentRowSlots() const {
  return m_currentRow ? m_currentRow->GetCells() : PuzzleRowCell::Cells();
}

void PuzzleRowPanel::RefreshCurrentRow() {
  for (const Ref<PuzzleSlotCell>& slot : GetCurrentRowSlots()) RefreshLetter(*slot);
}

void PuzzleRowPanel::RefreshLetter(PuzzleSlotCell& slot) const {
  // Without a plate the slot keeps what it shows.
  if (!m_tilePanel || !m_tilePanel->plateEntry()) return;
  const PlateTiles& tiles = m_tilePanel->selectedTiles();
  const BasePlateEntry& plate = *m_tilePanel->plateEntry();
  const std::string hint = plate.GetHintedLetters();

  const size_t i = slot.index();
  slot.SetSpellTile(i < tiles.size() ? tiles[i] : nullptr);
  slot.SetHintLetter(i < hint.size() ? hint[i] : 0);
  slot.RefreshMechanicTriggerability(plate.GetSpelledWordLength());
}

/// The letters of a word stay until it is their slot's turn.
Routine PuzzleRowPanel::ShowMechanicChanges() {
  for (const Ref<PuzzleSlotCell>& slot : GetCurrentRowSlots()) {
    co_await slot->ShowMechanicChanges();
    RefreshLetter(*slot);
  }
  // The current row is among these too, but its lists were emptied above, so only changes added
  // since then are shown for it.
  for (const Ref<PuzzleRowCell>& row : GetActiveRows())
    for (const Ref<PuzzleSlotCell>& slot : PuzzleRowCell::Cells(row->GetCells()))
      co_await slot->ShowMechanicChanges();
}

// --- the drop

Routine PuzzleRowPanel::DropCurrentRow() {
  m_isDroppingRow = true;
  for (const Ref<PuzzleSlotCell>& slot : GetCurrentRowSlots()) slot->HideSlot();
  // A row without slots has nothing to hide and skips this wait; otherwise a drop takes 0.4 + 0.3
  // + 0.1 = 0.8 seconds.
  if (GetCurrentRowLength() > 0) co_await Seconds(HIDE_TIME);

  m_fall = Tween::Value(Owner(), 0, -ROW_HEIGHT, FALL_TIME, [this](float y) { UpdateRowLayoutPosition(y); });
  m_fall.SetEase(Ease::QuadIn).OnGameTime();
  co_await Seconds(FALL_TIME + REST_TIME);

  m_isDroppingRow = false;
  RecycleCurrentRow();
  co_await NextFrame();
}

void PuzzleRowPanel::RecycleCurrentRow() {
  // With six rows, the cell of row 0 comes back as row 6. Sorting must follow, because UpdateRows
  // takes the current row from the order of the cells, and then finds row 1.
  if (auto row = m_currentRow ? GenerateCellData() : nullptr) m_currentRow->Populate(std::move(row));
  if (rowCellLayout) rowCellLayout->SortCells();
  UpdateRows();
}

void PuzzleRowPanel::UpdateRowLayoutPosition(float tweenValue) {
  if (!rowLayoutRectTransform) return;
  Placement& stack = rowLayoutRectTransform->placement;
  stack.SetAnchoredPosition({stack.AnchoredPosition().x, tweenValue});
}
