// An item's texts and pictures, which it finds by its name.
#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/loot/BaseLootReward.h"
#include "shop/core/ShopItemConfig.h"

std::string ShopItemConfig::LocalizeName() const {
  return LocalizationManager::instance().GetPrefixedText("ShopItemName_", name);
}

std::string ShopItemConfig::LocalizeDescription() const {
  return LocalizationManager::instance().GetPrefixedText("ShopItemDescription_", name);
}

std::string ShopItemConfig::LocalizeRebuyCost() const {
  // Looks at the item's own `rewards`, not at GetRewards(), so a bundle's rewards play no part.
  // One loot reward among them is enough to choose the "LootPull" text.
  const bool isDrawn = !Entries::AllOf<BaseLootReward>(rewards).empty();
  return LocalizationManager::instance().GetPrefixedText(
      "ShopItem_RebuyCost_", isDrawn ? "LootPull" : "WithDiscount", {{"cost", LocalizeResourceCostAmount()}});
}

// The prefix has to stay the same as in LocalizeBadge, or the check would speak for a different
// text than the one shown.
bool ShopItemConfig::HasBadge() const {
  return LocalizationManager::instance().HasPrefixedText("ShopItemBadge_", name);
}

std::string ShopItemConfig::LocalizeBadge() const {
  return LocalizationManager::instance().GetPrefixedText("ShopItemBadge_", name);
}

// Paired with LocalizeInfo by its prefix, as the badge's two methods are.
bool ShopItemConfig::HasInfo() const {
  return LocalizationManager::instance().HasPrefixedText("ShopItemInfo_", name);
}

std::string ShopItemConfig::LocalizeInfo() const {
  return LocalizationManager::instance().GetPrefixedText("ShopItemInfo_", name);
}

std::shared_ptr<Sprite> ShopItemConfig::LoadIcon() const {
  return SpriteManager::instance().LoadPrefixedSprite("ShopItemIcon_", name);
}

std::shared_ptr<Sprite> ShopItemConfig::LoadBackground() const {
  constexpr const char* PREFIX = "ShopItemBackground_";
  auto& sprites = SpriteManager::instance();
  // Asked first because a background is optional: null is an ordinary answer here, and callers
  // must allow for it. LoadIcon makes no such check.
  return sprites.HasPrefixedSprite(PREFIX, name) ? sprites.LoadPrefixedSprite(PREFIX, name) : nullptr;
}
