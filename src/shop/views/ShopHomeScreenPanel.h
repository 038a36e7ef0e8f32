/*
 * Declares the home screen page that holds the shop's shelves, with the navigation button and the
 * badge that go with it. The page fills its layout once through Populate and then refreshes it by
 * a clock. Button and badge are tied to the page by its type, not by a pointer to an instance.
 */
#pragma once

#include <string>

#include "foundation/time/RefreshClock.h"
#include "ui/home/BaseHomeScreenPanel.h"
#include "ui/home/BaseHomeScreenPanelFeatureBadge.h"
#include "ui/home/BaseHomeScreenPanelFeatureButton.h"

class ShopCategoryCell;
class ShopCategoryCellLayout;
class ShopItemCell;

/// The home screen's page with all shelves of the shop.
class ShopHomeScreenPanel : public BaseHomeScreenPanel {
 public:
  // Without it both scroll methods log a warning and do nothing.
  Ref<ScrollView> scrollRect;
  // It may be missing: then Populate adds no shelves and the lookups return null.
  Ref<ShopCategoryCellLayout> shopCategoryCellLayout;

  Routine Populate(int index) override;
  void RefreshCells();

  // Returns null when there is no such shelf; the layout holds the cell, so the caller should not
  // keep the pointer.
  ShopCategoryCell* GetShopCategoryCell(const std::string& shopCategory) const;
  ShopItemCell* GetShopItemCell(const std::string& shopItemName) const;
  void ScrollToCategory(const std::string& shopCategory);
  void ScrollToShopItem(const std::string& shopItemName);

  void OnFrame() override;
  void OnShow() override;

  BOOST_DESCRIBE_CLASS(ShopHomeScreenPanel, (BaseHomeScreenPanel), (scrollRect, shopCategoryCellLayout), (),
                       ())

 private:
  RefreshClock m_refreshClock;
};

class ShopHomeScreenPanelFeatureButton : public BaseHomeScreenPanelFeatureButton {
 public:
  const Type* GetPanelType() const override { return &TypeOf<ShopHomeScreenPanel>(); }

  BOOST_DESCRIBE_CLASS(ShopHomeScreenPanelFeatureButton, (BaseHomeScreenPanelFeatureButton), (), (), ())
};

/// It never has anything to count: the shop does not call for attention.
class ShopHomeScreenPanelFeatureBadge : public BaseHomeScreenPanelFeatureBadge<ShopHomeScreenPanel> {
  BOOST_DESCRIBE_CLASS(ShopHomeScreenPanelFeatureBadge, (BaseHomeScreenPanelFeatureBadge), (), (), ())
};
