#pragma once

#include <string>
#include <vector>

#include "foundation/time/RefreshClock.h"
#include "shop/views/ShopCategoryCell.h"
#include "ui/cells/BaseCellLayoutDialog.h"

class ResourceCellLayout;

/// Some of the shop's shelves, above a level. Who leaves without a purchase may be offered a video instead.
class ShopDialog
    : public BaseCellLayoutDialog<ShopCategoryCellLayout, ShopCategoryCell, ShopCategoryCell::CellData> {
 public:
  Ref<ResourceCellLayout> resourceCellLayout;

  static ShopDialog* GetInstance() { return m_instance.get(); }  ///< the first of those that are open

  void Populate(const std::vector<std::string>& shopCategories, const std::string& origin,
                bool closeOnPurchaseItemComplete);
  void OnPurchaseItemComplete(ShopItemCell& cell);

  void OnCreate() override;
  void OnFrame() override;
  void OnUnstacked() override;
  void OnClosed() override;

  BOOST_DESCRIBE_CLASS(ShopDialog, (BaseCellLayoutDialog), (resourceCellLayout), (), ())

 private:
  inline static Ref<ShopDialog> m_instance;

  RefreshClock m_refreshClock;
  bool m_closeOnPurchaseItemComplete = false;
  bool m_purchaseSuccessful = false;
};
