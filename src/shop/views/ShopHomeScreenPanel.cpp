/*
 * Fills a home screen page with one shelf for each configured shop category, and finds or scrolls
 * to a category or an item on it. Populate builds the cells in a routine; afterwards the frame
 * clock and OnShow refresh them. The lookups go through the same layout, so they find nothing
 * before it has been populated.
 */
#include "shop/views/ShopHomeScreenPanel.h"

#include "engine/core/Describe.h"
#include "engine/widgets/ScrollView.h"
#include "foundation/scene/UIUtil.h"
#include "shop/core/ShopConfig.h"
#include "shop/core/ShopManager.h"
#include "shop/views/ShopCategoryCell.h"

REGISTER_TYPE(ShopHomeScreenPanel)
REGISTER_TYPE(ShopHomeScreenPanelFeatureButton)
REGISTER_TYPE(ShopHomeScreenPanelFeatureBadge)

Routine ShopHomeScreenPanel::Populate(int index) {
  co_await BaseHomeScreenPanel::Populate(index);
  if (!shopCategoryCellLayout) co_return;

  ShopCategoryCellLayout::CellDatas cellDatas;
  // Without a config the list stays empty, and the layout is still populated with it.
  if (const auto config = ShopManager::instance().GetConfig())
    for (const std::string& category : config->categories)
      cellDatas.push_back(std::make_shared<ShopCategoryCell::CellData>(
          category, ValueMap{{"origin", ClassName(*this)}, {"shopCategory", category}}));
  co_await shopCategoryCellLayout->PopulateCellsRoutine(std::move(cellDatas));
}

void ShopHomeScreenPanel::RefreshCells() {
  if (shopCategoryCellLayout) shopCategoryCellLayout->RefreshCells();
}

void ShopHomeScreenPanel::OnFrame() {
  if (m_refreshClock.IsDue()) RefreshCells();
}

void ShopHomeScreenPanel::OnShow() {
  BaseHomeScreenPanel::OnShow();
  RefreshCells();
  // The cells were refreshed just now, so the clock starts over instead of falling due again right
  // away.
  m_refreshClock.Restart();
}

// --- finding things

ShopCategoryCell* ShopHomeScreenPanel::GetShopCategoryCell(const std::string& shopCategory) const {
  return shopCategoryCellLayout ? shopCategoryCellLayout->GetCell(shopCategory) : nullptr;
}

ShopItemCell* ShopHomeScreenPanel::GetShopItemCell(const std::string& shopItemName) const {
  // The config names the category, which leads to the shelf and then to the cell. An unknown item,
  // a missing shelf or a missing layout ends in null, so callers have to check.
  const auto item = ShopManager::instance().GetShopItemConfig(shopItemName);
  const ShopCategoryCell* category = item ? GetShopCategoryCell(item->category) : nullptr;
  return category ? category->GetCell(shopItemName) : nullptr;
}

void ShopHomeScreenPanel::ScrollToCategory(const std::string& shopCategory) {
  if (!scrollRect) return Log::Warning("Cannot scroll to category; scroll rect is null.", this);
  // The carousel is answered before the lookup, so this jump works even when no cell goes by that
  // name.
  if (shopCategory == ShopCategoryCellLayout::CAROUSEL)
    return scrollRect->SetNormalisedPosition(Axis::Vertical, 1);

  const ShopCategoryCell* cell = GetShopCategoryCell(shopCategory);
  if (!cell) return Log::Warning("Cannot scroll to category; category grid item not found.", this);
  // A cell without a scroll target of its own is snapped to by its whole object.
  UIUtil::SnapToChildVertical(scrollRect, cell->scrollTarget ? *cell->scrollTarget : cell->Owner());
}

void ShopHomeScreenPanel::ScrollToShopItem(const std::string& shopItemName) {
  if (!scrollRect) return Log::Warning("Cannot scroll to item; scroll rect is null.", this);

  const ShopItemCell* cell = GetShopItemCell(shopItemName);
  if (!cell) return Log::Warning("Cannot scroll to item; item not found " + shopItemName + '.', this);
  scrollRect->ScrollTo(cell->Owner());
}
