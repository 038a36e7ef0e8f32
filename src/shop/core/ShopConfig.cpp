/*
 * Builds the shop's item list on demand and keeps it: ShopConfig has the files read with the
 * getter of ShopItemsConfig, which applies a file's common values before giving out its items.
 */
#include "shop/core/ShopConfig.h"

#include "engine/core/Describe.h"
#include "shop/core/CatalogueReading.h"
#include "shop/core/ShopChannelConfig.h"

REGISTER_TYPE(ShopItemsConfig)
REGISTER_TYPE(ShopConfig)
REGISTER_TYPE(ShopCarouselConfig)

const ShopItemConfigs& ShopItemsConfig::GetShopItemConfigs() {
  // The exchange returns the old flag while setting it, so a repeated call can't put the common
  // conditions before the items' own twice.
  if (!std::exchange(m_commonValuesApplied, true)) CatalogueReading::ApplyCommonValues(items, commonValues);
  return items;
}

const ShopItemConfigs& ShopConfig::GetShopItemConfigs() {
  if (m_shopItemConfigs) return *m_shopItemConfigs;
  if (!itemsFileNames) {
    // The empty list is kept too, so this is logged only once.
    Log::Error("Cannot get shop item configs; itemsFileNames is null.");
    return m_shopItemConfigs.emplace();
  }
  return m_shopItemConfigs.emplace(
      CatalogueReading::ReadFiles("shop item", *itemsFileNames, &ShopItemsConfig::GetShopItemConfigs));
}
