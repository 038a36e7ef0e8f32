/*
 * Finds a loot table and compares its validity with the wanted state.
 */
#include "economy/conditions/holdings/LootTableValidPrerequisite.h"

#include <fmt/format.h>

#include "economy/loot/LootHelper.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(LootTableValidPrerequisite)

bool LootTableValidPrerequisite::Check() const {
  if (!IsSet(name, "name")) return false;
  if (const auto table = LootHelper::GetLootTableConfig(name))
    return LootHelper::IsLootTableValid(table) == valid;
  // Reached only when the lookup gave no table; the warning names the condition's class and the
  // table.
  Log::Warning(fmt::format("Cannot check {}; loot table config not found \"{}\"", ClassName(*this), name));
  return false;
}
