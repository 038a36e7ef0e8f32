/*
 * Draws one square of the tool's grid from the state of the whole grid, so it can be shown again
 * after each change.
 */
#include "tools/crossword/CrossToolCell.h"

#include <algorithm>

#include "crossword/grid/CrossGrid.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"

REGISTER_TYPE(CrossToolCell)
REGISTER_TYPE(CrossToolCellLayout)

void CrossToolCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  Owner().name = GetId();
}

void CrossToolCell::Show(const CrossGrid& grid) {
  const CrossCell place = data->place;
  const bool hasLetter = grid.HasLetter(place);
  // Where a challenge word crosses a plain one, the shared cell shows the challenge face.
  const bool isChallenge = std::ranges::any_of(grid.GetChallengeCrossWords(),
                                               [&](const auto& word) { return word->Contains(place); });
  SetActive(objectiveFace, hasLetter && !isChallenge);
  SetActive(challengeFace, isChallenge);
  SetText(letterText, hasLetter ? std::string(1, grid.GetLetter(place)) : "");
}
