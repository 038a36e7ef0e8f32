/*
 * Answers lookups in the configured boxes: a box item by its own name or by the item it grants,
 * and the reward and background to show for it.
 */
#include "economy/gacha/GachaBoxConfig.h"

#include "content/assets/SpriteManager.h"
#include "economy/Entries.h"
#include "economy/items/ItemReward.h"
#include "engine/core/Describe.h"
#include "foundation/util/EnumUtil.h"

REGISTER_TYPE(GachaBoxItemConfig)
REGISTER_TYPE(GachaBoxConfig)
REGISTER_TYPE(GachaBoxesAdConfig)
REGISTER_TYPE(GachaBoxesConfig)

std::shared_ptr<IReward> GachaBoxItemConfig::GetDisplayedReward() const {
  // The first reward of any type, while GetGrantedItemName looks for the first ItemReward. The two
  // can differ when another reward is listed first.
  return Entries::At(rewards, 0);
}

std::string GachaBoxItemConfig::GetGrantedItemName() const {
  const auto item = Entries::At(Entries::AllOf<ItemReward>(rewards), 0);
  return item ? item->name : "";
}

std::shared_ptr<Sprite> GachaBoxItemConfig::GetRarityBackground() const {
  return SpriteManager::instance().LoadPrefixedSprite("Polaroid_", EnumUtil::GetName(rarity));
}

auto GachaBoxConfig::GetBoxItemConfig(const std::string& boxItemName) const -> Item {
  return Entries::Named(boxItems, boxItemName);
}

auto GachaBoxConfig::GetBoxItemConfigByItemRewardName(const std::string& itemName) const -> Item {
  // Box items without an item reward have an empty granted name, so an empty search would match
  // one of them.
  if (itemName.empty()) return nullptr;
  return Entries::FirstOf<GachaBoxItemConfig>(
      boxItems, [&](const GachaBoxItemConfig& item) { return item.GetGrantedItemName() == itemName; });
}
