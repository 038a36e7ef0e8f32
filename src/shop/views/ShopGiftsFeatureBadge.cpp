/*
 * Sets the badge count to the number of active shop items that are gifts ready to collect, counted
 * anew at each refresh.
 */
#include "shop/views/ShopGiftsFeatureBadge.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "shop/core/ShopManager.h"

REGISTER_TYPE(ShopGiftsFeatureBadge)

Routine ShopGiftsFeatureBadge::RefreshBadgeCount() {
  const ShopManager& shop = ShopManager::instance();
  m_refreshBadgeCount = int(std::ranges::count_if(
      shop.GetActiveShopItemConfigs(), [&](const auto& item) { return shop.IsGiftToCollect(*item); }));
  co_return;
}
