#include "shop/views/ShopGiftsFeatureBadge.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "shop/core/ShopManager.h"

REGISTER_TYPE(ShopGiftsFeatureBadge)

static bool IsGiftToCollect(const ShopManager::Item& item) {
  const ShopManager& shop = ShopManager::instance();
  const bool isReady = item->purchaseType == ShopItemPurchaseType::Free ||
                       (item->purchaseType == ShopItemPurchaseType::CollectPeriodically &&
                        shop.GetCollectPeriodicallyTimeRemaining(*item) <= 0);
  return isReady && shop.CanPurchaseShopItem(item);
}

Routine ShopGiftsFeatureBadge::RefreshBadgeCount() {
  m_refreshBadgeCount =
      int(std::ranges::count_if(ShopManager::instance().GetActiveShopItemConfigs(), IsGiftToCollect));
  co_return;
}
