/*
 * Fills the panel with a plate's target words, places and scales them, and finds a cell by its
 * word when that is spelled or hinted. LayoutCells measures the slot grid of the first word, lets
 * BlitzWordArrangement choose columns and scale, and then positions each cell. It runs once the
 * cells are populated, and again on a late frame when the group's size has changed.
 */
#include "modes/blitz/words/BlitzWordPanel.h"

#include "engine/core/Describe.h"
#include "modes/blitz/BlitzPlateEntry.h"
#include "modes/blitz/words/BlitzWordArrangement.h"

REGISTER_TYPE(BlitzWordCellLayout)
REGISTER_TYPE(BlitzWordPanel)

static std::optional<BlitzWordArrangement::Measures> Measure(const BlitzWordCell* cell) {
  // Without a cell, a layout or a grid group there are no measures, and LayoutCells leaves the
  // cells where they are.
  const auto* grid =
      cell && cell->cellLayout ? dynamic_cast<GridGroup*>(cell->cellLayout->layoutGroup.get()) : nullptr;
  if (!grid) return std::nullopt;
  const Sides& padding = grid->Padding();
  return {
      {grid->CellSize(), grid->Spacing().x, {padding.left + padding.right, padding.top + padding.bottom}}};
}

void BlitzWordCellLayout::PopulateCells(const CellDatas& cellDatas) {
  BaseAssetPoolCellLayout::PopulateCells(cellDatas);
  LayoutCells();
}

/// A banner, or a window that is resized, changes the room in the middle of a plate.
void BlitzWordCellLayout::OnLateFrame() {
  if (layoutGroup && layoutGroup->Place().Size() != m_room) LayoutCells();
}

void BlitzWordCellLayout::LayoutCells() {
  if (!layoutGroup) return Log::Warning("Cannot layout cells; layoutGroup is null.", this);
  // Stored before the checks below, so an empty or failed layout is not tried again, with its
  // warning, on each frame until the size changes.
  m_room = layoutGroup->Place().Size();
  if (GetCellCount() == 0) return;
  // The first word stands for all: the same slot size, spacing and padding are used for each cell.
  const auto measures = Measure(GetCell(0));
  if (!measures) return Log::Warning("Cannot layout cells; firstCell is invalid.", this);

  std::vector<int> lengths;
  for (const Ref<BlitzWordCell>& cell : GetCells()) lengths.push_back(cell->GetCellCount());
  const auto arrangement = BlitzWordArrangement::Fit(lengths, *measures, m_room);

  // Centres the block: at a size of 200 by 80 the first word's corner lies at (-100, 40).
  const Vector2 upperLeft{-arrangement.size().x / 2, arrangement.size().y / 2};
  for (int index = 0; index < GetCellCount(); ++index) {
    Placement& place = GetCell(index)->Place();
    // The pivot is the upper left corner because GetPosition gives the place of that corner.
    place.SetPivot({0, 1});
    place.SetSizeDelta({measures->GetWordWidth(lengths[index]), measures->GetRowHeight()});
    place.SetAnchoredPosition(upperLeft + arrangement.GetPosition(index));
  }
  // The scale goes on the group, so the cells keep their full-size measures.
  layoutGroup->Place().SetScale(arrangement.scale());
}

void BlitzWordPanel::Populate(const BlitzPlateEntry& plateEntry) {
  CellDatas words;
  for (const std::string& word : plateEntry.unusedWords())
    words.push_back(std::make_shared<BlitzWordCellData>(word));
  PopulateCells(words);
}

BlitzWordCell* BlitzWordPanel::SetWordSpelled(const std::string& word, bool spelled) {
  BlitzWordCell* cell = GetCell(word);
  if (cell) cell->SetSpelled(spelled);
  return cell;
}

void BlitzWordPanel::RefreshHintedWords(const BlitzPlateEntry& plateEntry) {
  // Words that the panel does not have are passed over.
  for (const auto& [word, hintedLetters] : plateEntry.hintedLettersByWord())
    if (BlitzWordCell* cell = GetCell(word)) cell->SetHintedLetters(hintedLetters);
}

std::vector<Ref<BlitzSlotCell>> BlitzWordPanel::GetBlankSlots() const {
  std::vector<Ref<BlitzSlotCell>> blank;
  for (const Ref<BlitzWordCell>& word : GetCells())
    for (const Ref<BlitzSlotCell>& slot : word->GetCells())
      if (slot->IsBlank()) blank.push_back(slot);
  return blank;
}

std::vector<Ref<BlitzWordCell>> BlitzWordPanel::GetFreeWords() const {
  // Erases from a copy, so the panel keeps its cells.
  Cells free = GetCells();
  std::erase_if(free,
                [](const Ref<BlitzWordCell>& word) { return word->spelled() || word->mechanicApplicator(); });
  return free;
}
