/*
 * Offers a resource as loot, cut down to the room left for it, and tells loot tables when to pass
 * it over.
 */
#include "economy/loot/ResourceLoot.h"

#include <algorithm>

#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceReward.h"
#include "economy/rewards/IReward.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(ResourceLoot)

std::shared_ptr<IReward> ResourceLoot::GetReward() const {
  if (!Require(!resourceName.empty(), "resourceName") || !Require(amount > 0, "amount")) return nullptr;
  const int room = ResourceManager::instance().GetResourceRoom(resourceName);
  // With an amount of 50 and room for 20, the reward is 20.
  return std::make_shared<ResourceReward>(resourceName, std::min(amount, room));
}

bool ResourceLoot::HasReachedLimit() const {
  const auto& resources = ResourceManager::instance();
  const int limit = resources.GetResourceLimit(resourceName);
  const int lootLimit = ignoresLootLimit ? limit : resources.GetResourceLootLimit(resourceName);
  // The lower limit decides: with 100 and 60, the loot is passed over from 60 on.
  return resources.HasResourceAmount(resourceName, std::min(limit, lootLimit));
}
