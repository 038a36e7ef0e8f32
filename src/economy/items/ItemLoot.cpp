/*
 * Turns a loot entry into an item reward, or null when the name is empty or the count below 1.
 */
#include "economy/items/ItemLoot.h"

#include "economy/items/ItemReward.h"
#include "economy/rewards/IReward.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(ItemLoot)

std::shared_ptr<IReward> ItemLoot::GetReward() const {
  if (!Require(!name.empty(), "name") || !Require(count > 0, "count")) return nullptr;
  return std::make_shared<ItemReward>(name, count);
}
