/*
 * Registers the loot table types and looks up a table's entry by its place, giving null for a
 * failed roll's -1.
 */
#include "economy/loot/LootTableConfig.h"

#include "economy/Entries.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(LootOddsConfig)
REGISTER_TYPE(LootTableConfig)
REGISTER_TYPE(LootsConfig)

std::shared_ptr<LootOddsConfig> LootTableConfig::GetLootOddsByIndex(int index) const {
  return Entries::At(lootOdds, index);
}
