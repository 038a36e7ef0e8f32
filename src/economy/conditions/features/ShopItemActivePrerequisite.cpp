/*
 * Compares whether the shop offers an item with the wanted state, and forces it through the item's
 * own prerequisites.
 */
#include "economy/conditions/features/ShopItemActivePrerequisite.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "shop/core/ShopManager.h"

REGISTER_TYPE(ShopItemActivePrerequisite)

bool ShopItemActivePrerequisite::Holds() const {
  const auto& shop = ShopManager::instance();
  const auto item = shop.GetShopItemConfig(name);
  return item && shop.IsShopItemActive(item) == active;
}

bool ShopItemActivePrerequisite::Force(bool passes) {
  const auto item = ShopManager::instance().GetShopItemConfig(name);
  if (!item) return false;
  const Prerequisites& prereqs = item->GetPrerequisites();
  // Equal flags mean that the item must become available: failing with active = false also
  // validates its prerequisites, the other two cases invalidate them.
  return passes == active ? PrerequisiteHelper::TryValidateAllPrerequisites(prereqs)
                          : PrerequisiteHelper::TryInvalidateAllPrerequisites(prereqs);
}
