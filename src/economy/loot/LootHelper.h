#pragma once

#include <memory>
#include <string>

#include "economy/loot/LootTableConfig.h"
#include "economy/rewards/IReward.h"

/// Draws from loot tables: by weight among the entries that have not reached their limit, and among all of
/// them once every one has.
namespace LootHelper {

using Table = std::shared_ptr<LootTableConfig>;

inline constexpr int MAX_DRAWS = 10'000;  ///< at a time: a faulty count must not stall the game

std::shared_ptr<LootsConfig> GetConfig();
Table GetLootTableConfig(const std::string& lootTableName);

/// Whether it has an entry that has not reached its limit.
bool IsLootTableValid(const Table& table);
bool IsLootTableValid(const std::string& lootTableName);
Table GetPrunedLootTableConfig(const Table& table);  ///< those entries; none when there are none

int RollForLootOddsConfigIndex(const Table& table);  ///< the place in the whole table, or -1
/// The same for a given roll, from 0 to 1 with both ends.
int FindLootOddsConfigIndex(const LootTableConfig& table, float roll);
std::shared_ptr<ILoot> RollForLoot(const Table& table);
std::shared_ptr<ILoot> RollForLoot(const std::string& lootTableName);

/// With `apply`, what the player really got.
Rewards RollForReward(const Table& table, bool apply);
Rewards RollForReward(const std::string& lootTableName, bool apply);
/// With `apply`, each draw sees the limits as the one before has left them.
Rewards RollForRewards(const Table& table, int count, bool apply, bool combine, bool sort);
Rewards RollForRewards(const std::string& lootTableName, int count, bool apply, bool combine, bool sort);
Rewards Arrange(Rewards drawn, bool combine, bool sort);

}  // namespace LootHelper
