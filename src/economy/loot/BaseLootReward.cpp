/*
 * Gives rewards that draw from loot tables a shared null check, which warns with the class of the
 * reward.
 */
#include "economy/loot/BaseLootReward.h"

#include "economy/loot/LootTableConfig.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(BaseLootReward)

bool BaseLootReward::RequireTable(const std::shared_ptr<LootTableConfig>& table) const {
  if (!table) Log::Warning("Cannot apply " + ClassName(*this) + "; loot table config is null");
  return bool(table);
}
