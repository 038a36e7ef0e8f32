/*
 * Fills a narrator confirmation with a shop item's cell and its info rows, then refreshes that
 * cell whenever its clock is due.
 */
#include "shop/views/ShopPurchaseConfirmNarratorDialog.h"

#include "engine/core/Describe.h"
#include "shop/core/ShopItemConfig.h"
#include "shop/views/ShopItemCell.h"
#include "ui/cells/IconizedListCell.h"
#include "ui/cells/IconizedListHelper.h"

REGISTER_TYPE(ShopPurchaseConfirmNarratorDialog)

void ShopPurchaseConfirmNarratorDialog::Populate(Options newOptions, std::shared_ptr<ShopItemConfig> item,
                                                 ValueMap context) {
  // The inherited overload comes first, so the confirmation is set up even when there is no item.
  Populate(std::move(newOptions));
  if (!item) return;
  // Has to read the item before it is moved into the cell data below.
  if (infoCellLayout) infoCellLayout->PopulateCells(IconizedListHelper::GetCellDatas(item->confirmInfos));
  if (!shopItemCell) return;

  auto cellData = std::make_shared<ShopItemCell::CellData>(std::move(item), std::move(context));
  cellData->resizeIcon = false;
  shopItemCell->Populate(std::move(cellData));
}

void ShopPurchaseConfirmNarratorDialog::OnFrame() {
  NarratorConfirmDialog::OnFrame();
  if (shopItemCell && shopItemCell->data && m_refreshClock.IsDue()) shopItemCell->Refresh();
}
