/*
 * Draws a mechanic's name from a loot table; a failed roll and loot of another type both end in a
 * warning and an empty name.
 */
#include "economy/loot/MechanicLoot.h"

#include "economy/loot/LootHelper.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(MechanicLoot)

std::string MechanicLoot::RollForMechanicName(const std::string& lootTableName) {
  const auto loot = std::dynamic_pointer_cast<MechanicLoot>(LootHelper::RollForLoot(lootTableName));
  if (!loot) Log::Warning("Cannot roll for contained mechanic; loot is null.");
  return loot ? loot->mechanicName : "";
}
