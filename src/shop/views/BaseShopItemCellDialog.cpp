/*
 * Titles the dialog after the item and hands its cell what it needs to sell it, with listeners for
 * the start and the completion of the purchase.
 */
#include "shop/views/BaseShopItemCellDialog.h"

#include "engine/core/Describe.h"
#include "shop/core/ShopItemConfig.h"
#include "shop/views/ShopItemCell.h"

REGISTER_TYPE(BaseShopItemCellDialog)

void BaseShopItemCellDialog::Populate(std::shared_ptr<ShopItemConfig> item, ValueMap context) {
  if (!item) return;
  SetTitleText(item->LocalizeName());
  if (!shopItemCell) return;

  // The item is moved away here, so the title has to be set before.
  auto cellData = std::make_shared<ShopItemCell::CellData>(std::move(item), std::move(context));
  cellData->purchaseStartListener = Bound(*this, [this](ShopItemCell& cell) { OnPurchaseStart(cell); });
  cellData->purchaseCompleteListener = Bound(*this, [this](ShopItemCell& cell) { OnPurchaseComplete(cell); });
  shopItemCell->Populate(std::move(cellData));
}
