/*
 * Resolves an offer to the shop item it names and picks the name to display, asking ShopManager
 * for the item on each call.
 */
#include "shop/core/ShopOfferConfig.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "shop/core/ShopManager.h"

REGISTER_TYPE(ShopOfferConfig)

std::shared_ptr<ShopItemConfig> ShopOfferConfig::GetShopItemConfig() const {
  return ShopManager::instance().GetShopItemConfig(shopItemName);
}

std::string ShopOfferConfig::LocalizeName(const std::string& ownNamePrefix) const {
  const auto& texts = LocalizationManager::instance();
  if (texts.HasText(ownNamePrefix + name)) return texts.GetText(ownNamePrefix + name);
  const auto item = GetShopItemConfig();
  // An item name that finds nothing gives an empty name.
  return item ? item->LocalizeName() : "";
}
