#pragma once

#include <memory>

#include "engine/core/Value.h"
#include "ui/dialogs/BaseDialog.h"

class ShopItemCell;
class ShopItemConfig;

/// A dialog about one item, with the cell that buys it.
class BaseShopItemCellDialog : public BaseDialog {
 public:
  Ref<ShopItemCell> shopItemCell;

  virtual void Populate(std::shared_ptr<ShopItemConfig> item, ValueMap context);

  BOOST_DESCRIBE_CLASS(BaseShopItemCellDialog, (BaseDialog), (shopItemCell), (), ())

 protected:
  virtual void OnPurchaseStart(ShopItemCell& cell) { Close(/*skipTween=*/false); }
  virtual void OnPurchaseComplete(ShopItemCell& cell) {}
};
