#pragma once

#include "shop/views/BaseShopItemCellDialog.h"

class RewardCellLayout;

/// What is in an item that has several rewards.
class ShopItemInfoDialog : public BaseShopItemCellDialog {
 public:
  Ref<Label> infoText;
  Ref<RewardCellLayout> rewardCellLayout;

  void Populate(std::shared_ptr<ShopItemConfig> item, ValueMap context) override;

  BOOST_DESCRIBE_CLASS(ShopItemInfoDialog, (BaseShopItemCellDialog), (infoText, rewardCellLayout), (), ())
};
