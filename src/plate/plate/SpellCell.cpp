/*
 * Shows the letter that the cell's tile has at the time of Populate; without a tile or an entry,
 * the text is empty.
 */
#include "plate/plate/SpellCell.h"

#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "plate/plate/PlateTile.h"

REGISTER_TYPE(SpellCell)

void SpellCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  const bool hasLetter = data && data->tile && data->tile->alphaEntry();
  if (letterText) letterText->SetText(hasLetter ? std::string(1, data->tile->alphaEntry()->letter) : "");
}
