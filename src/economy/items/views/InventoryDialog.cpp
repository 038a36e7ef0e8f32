/*
 * Fills the inventory with one cell for each listed item that the player owns or whose config
 * keeps it visible, and swaps an empty list for a text. Populate hands over the item configs, and
 * the layout picks the cell template by their type.
 */
#include "economy/items/views/InventoryDialog.h"

#include "economy/items/ItemManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/text/Label.h"
#include "foundation/util/ICellData.h"

REGISTER_TYPE(InventoryCellLayout)
REGISTER_TYPE(InventoryDialog)

const Template<BaseInventoryCell>& InventoryCellLayout::GetCellTemplate(const ICellData& cellData) const {
  static const Template<BaseInventoryCell> NONE;
  if (dynamic_cast<const ItemConfig*>(&cellData)) return itemInventoryCellTemplate;
  Log::Warning("Cannot get cell template; unhandled cell data type " + ClassName(cellData) + ".", this);
  return NONE;
}

void InventoryDialog::Populate() {
  // Old cells go first, so that the cell count checked below covers only this pass.
  ClearCells();
  const auto& items = ItemManager::instance();
  for (const auto& item : items.GetAvailableItemConfigs(typesToDisplay))
    if (item->alwaysVisible || items.GetItemCount(item) > 0) AddCell(item);
  SetActive(cellLayout, GetCellCount() > 0);
  SetActive(emptyText, GetCellCount() == 0);
}
