#include "economy/conditions/features/ShopItemActivePrerequisite.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "foundation/hooks/ShopHooks.h"

REGISTER_TYPE(ShopItemActivePrerequisite)

bool ShopItemActivePrerequisite::Holds() const {
  return FeatureHooks::isShopItemActive(name) == active;
}

bool ShopItemActivePrerequisite::Force(bool passes) {
  const Prerequisites prereqs = FeatureHooks::getShopItemPrerequisites(name);
  return passes == active ? PrerequisiteHelper::TryValidateAllPrerequisites(prereqs)
                          : PrerequisiteHelper::TryInvalidateAllPrerequisites(prereqs);
}
