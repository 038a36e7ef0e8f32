/*
 * Turns a configured item into texts and a sprite, then shows them as a row. The constructor
 * resolves the keys once, so a later change of language or event does not reach data already made.
 */
#include "ui/cells/IconizedListCell.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "ui/cells/IconizedListItemConfig.h"

REGISTER_TYPE(IconizedListCell)
REGISTER_TYPE(IconizedListCellLayout)

IconizedListCellData::IconizedListCellData(const IconizedListItemConfig& config)
    : icon(config.LoadIcon()),
      name(config.LocalizeName()),
      description(config.HasDescription() ? config.LocalizeDescription() : "") {}

void IconizedListCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  // Null data draws as an empty row, which clears what the cell showed before.
  const CellData row = data ? *data : CellData();

  if (iconImage) {
    iconImage->SetSprite(row.icon);
    iconImage->SetEnabled(row.icon != nullptr);
  }
  SetText(nameText, row.name);
  if (descriptionText) {
    descriptionText->SetText(row.description);
    descriptionText->Owner().SetActive(!row.description.empty());
  }
}
