/*
 * Applies one reward by drawing from several loot tables in turn. The results of all tables are
 * gathered first, then combined and sorted together.
 */
#include "economy/loot/LootTablesReward.h"

#include "economy/Entries.h"
#include "economy/loot/LootHelper.h"
#include "economy/loot/LootTableConfig.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(LootTablesReward)

Rewards LootTablesReward::Apply(int applicationCount, bool displayMessage, SceneObject*) {
  if (!Require(!rolls.empty(), "rolls")) return {};

  Rewards drawn;
  for (const auto& [tableName, draws] : rolls) {
    const auto table = GetLootTableConfig(tableName);
    // A missing table loses only its own draws; the others still go ahead.
    if (!RequireTable(table)) continue;
    // Left uncombined and unsorted here, because Arrange does both below across all tables. Done
    // per table, equal rewards from two tables would stay apart.
    Entries::Append(drawn, LootHelper::RollForRewards(table, Amounts::Product(draws, applicationCount),
                                                      /*apply=*/true, /*combine=*/false, /*sort=*/false));
  }
  return Conclude(LootHelper::Arrange(std::move(drawn), combine, sort), displayMessage);
}

std::shared_ptr<LootTableConfig> LootTablesReward::GetLootTableConfig(
    const std::string& lootTableName) const {
  if (!lootTableName.empty()) return LootHelper::GetLootTableConfig(lootTableName);
  Log::Warning("Cannot apply " + ClassName(*this) + "; \"rolls\" field contains a null or empty key.");
  return nullptr;
}
