#pragma once

#include "shop/views/BaseShopItemCellDialog.h"
#include "shop/views/ShopItemCell.h"

class RewardCellLayout;

/// What is in an item that has several rewards.
class ShopItemInfoDialog : public BaseShopItemCellDialog {
 public:
  Ref<Label> infoText;
  Ref<RewardCellLayout> rewardCellLayout;

  void Populate(std::shared_ptr<ShopItemConfig> item, ValueMap context) override;
  /// The dialog closes when a purchase begins, so somebody else hears of its success.
  void SetPurchaseCompleteListener(ShopItemCellData::Listener listener);

  BOOST_DESCRIBE_CLASS(ShopItemInfoDialog, (BaseShopItemCellDialog), (infoText, rewardCellLayout), (), ())
};
