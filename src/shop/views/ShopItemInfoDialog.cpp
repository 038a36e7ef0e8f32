/*
 * Adds an item's info text and its rewards to the base item dialog, and passes a purchase listener
 * on to the cell's data.
 */
#include "shop/views/ShopItemInfoDialog.h"

#include "economy/display/RewardCell.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "shop/core/ShopItemConfig.h"

REGISTER_TYPE(ShopItemInfoDialog)

void ShopItemInfoDialog::Populate(std::shared_ptr<ShopItemConfig> item, ValueMap context) {
  BaseShopItemCellDialog::Populate(item, std::move(context));
  if (!item) return;
  SetText(infoText, item->LocalizeInfo());
  if (rewardCellLayout) rewardCellLayout->PopulateCells(item->GetRewards());
}

void ShopItemInfoDialog::SetPurchaseCompleteListener(ShopItemCellData::Listener listener) {
  // Without cell data the listener is dropped, so the cell has to be populated first.
  if (shopItemCell && shopItemCell->data) shopItemCell->data->purchaseCompleteListener = std::move(listener);
}
