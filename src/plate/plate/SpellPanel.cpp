/*
 * Keeps one cell for each letter added, found again by its tile, and shows the pill whenever a
 * cell is left.
 */
#include "plate/plate/SpellPanel.h"

#include "engine/core/Describe.h"
#include "plate/plate/PlateTile.h"

REGISTER_TYPE(SpellCellLayout)
REGISTER_TYPE(SpellPanel)

void SpellPanel::AddLetter(PlateTile& tile) {
  auto cellData = std::make_shared<SpellCell::CellData>();
  cellData->tile = tile;
  ShowPill(true);
  AddCell(std::move(cellData));
}

void SpellPanel::RemoveLetter(const PlateTile& tile) {
  for (const auto& cell : GetCells()) {
    if (!cell || cell->data->tile != &tile) continue;
    // Removal changes the cells being searched, so the loop ends here, after one match.
    RemoveCell(cell.get(), /*animate=*/false);
    break;
  }
  ShowPill(GetCellCount() > 0);
}

void SpellPanel::RemoveAllLetters() {
  ClearCells();
  ShowPill(false);
}

void SpellPanel::ShowPill(bool shown) {
  if (m_pill) m_pill->SetActive(shown);
}
