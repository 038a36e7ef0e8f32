/*
 * Links channels and their offers in both directions: an offer finds its channel among those that
 * ShopManager holds, and a channel finds an offer by name.
 */
#include "shop/core/ShopChannelConfig.h"

#include "content/assets/SpriteManager.h"
#include "engine/core/Describe.h"
#include "shop/core/ShopManager.h"

REGISTER_TYPE(ShopChannelItemConfig)
REGISTER_TYPE(ShopChannelConfig)

std::shared_ptr<ShopChannelConfig> ShopChannelItemConfig::GetShopChannelConfig() const {
  // Compares addresses, not names, so an offer with the same name in another channel doesn't
  // match.
  const auto listsThis = [this](const ShopChannelConfig& channel) {
    return std::ranges::any_of(channel.items, [this](const auto& offer) { return offer.get() == this; });
  };
  return Entries::FirstOf<ShopChannelConfig>(ShopManager::instance().GetShopChannelConfigs(), listsThis);
}

std::shared_ptr<Sprite> ShopChannelItemConfig::LoadIcon() const {
  return SpriteManager::instance().LoadPrefixedSprite("ShopItemIcon_", shopItemName);
}

std::shared_ptr<ShopChannelItemConfig> ShopChannelConfig::GetShopChannelItemConfig(
    const std::string& itemName) const {
  return itemName.empty() ? nullptr : Entries::Named(items, itemName);
}
