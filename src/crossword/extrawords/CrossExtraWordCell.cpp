/*
 * Shows the word of its data in a label.
 */
#include "crossword/extrawords/CrossExtraWordCell.h"

#include "engine/core/Describe.h"
#include "engine/text/Label.h"

REGISTER_TYPE(CrossExtraWordCell)
REGISTER_TYPE(CrossExtraWordCellLayout)

void CrossExtraWordCell::Populate(std::shared_ptr<CellData> cellData) {
  // Must come first, since the line below reads the data that it stores.
  BaseCell::Populate(std::move(cellData));
  SetText(text, data->word);
}
