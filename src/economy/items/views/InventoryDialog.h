/*
 * Pairs a dialog with a cell layout that can hold different kinds of cell data. The layout chooses
 * a template for each, and the dialog decides which item types are listed.
 */
#pragma once

#include <vector>

#include "economy/items/ItemConfig.h"
#include "economy/items/views/ItemInventoryCell.h"
#include "ui/cells/BaseCellLayoutDialog.h"

class InventoryCellLayout : public BaseCellLayout<BaseInventoryCell, ICellData> {
 public:
  Template<BaseInventoryCell> itemInventoryCellTemplate;

  BOOST_DESCRIBE_CLASS(InventoryCellLayout, (BaseCellLayout), (itemInventoryCellTemplate), (), ())

 protected:
  const Template<BaseInventoryCell>& GetCellTemplate(const ICellData& cellData) const override;
};

/// What the player owns.
class InventoryDialog : public BaseCellLayoutDialog<InventoryCellLayout, BaseInventoryCell, ICellData> {
 public:
  // The feature badge walks this same list, so a type added here is also counted there.
  inline static const std::vector<ItemType> typesToDisplay{ItemType::Simple, ItemType::EventBadge};

  Ref<Label> emptyText;  ///< in place of the list, until there is something to list

  void Populate();

  BOOST_DESCRIBE_CLASS(InventoryDialog, (BaseCellLayoutDialog), (emptyText), (), ())
};
