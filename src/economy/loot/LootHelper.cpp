/*
 * Turns loot tables into drawn loot and rewards. A table found by name is narrowed to its
 * candidates, one of them is chosen by weight, and its loot is asked for a reward, which is
 * applied if wanted. The overloads that take a name look up the table, warn when there is none,
 * and pass on to those that take a table. Limits are checked afresh on each roll, so a reward
 * applied by one draw can change the candidates of the next.
 */
#include "economy/loot/LootHelper.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/Entries.h"
#include "economy/loot/ILoot.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "foundation/config/ConfigManager.h"

namespace LootHelper {

namespace {

// Loot without a limit is available at once; HasReachedLimit is asked only of limited loot. An
// empty entry, or one without loot, never counts.
bool IsAvailable(const std::shared_ptr<LootOddsConfig>& entry) {
  return entry && entry->loot && !(entry->loot->IsLimited() && entry->loot->HasReachedLimit());
}

/// The places of the entries that can be drawn now.
std::vector<int> FindCandidates(const LootTableConfig& table) {
  // When no entry is available, the limits are ignored and every entry with positive odds takes
  // part, so a table whose loot is all at its limit can still give something.
  const bool isAnyAvailable = std::ranges::any_of(table.lootOdds, IsAvailable);
  std::vector<int> places;
  for (int place = 0; const auto& entry : table.lootOdds) {
    if (entry && entry->odds > 0 && (!isAnyAvailable || IsAvailable(entry))) places.push_back(place);
    // Counted for skipped entries too, so that a place is an index into the whole table and not
    // into the candidates.
    ++place;
  }
  return places;
}

/// `prize` is for the warning when there is none.
Table FindTableToRoll(const std::string& lootTableName, const char* prize) {
  Table table = GetLootTableConfig(lootTableName);
  if (!table)
    Log::Warning(fmt::format("Cannot roll for {}; loot table \"{}\" is null.", prize, lootTableName));
  return table;
}

bool CanRoll(const Table& table, const char* prize) {
  if (!table) Log::Warning(fmt::format("Cannot roll for {}; loot table config is null.", prize));
  return bool(table);
}

}  // namespace

std::shared_ptr<LootsConfig> GetConfig() {
  return ConfigManager::instance().GetConfig<LootsConfig>("config", "LootsConfig");
}

Table GetLootTableConfig(const std::string& lootTableName) {
  if (lootTableName.empty()) {
    Log::Warning("Cannot get loot table config; lootTableName is null or empty.");
    return nullptr;
  }
  const auto config = GetConfig();
  return config ? Entries::Named(config->lootTables, lootTableName) : nullptr;
}

bool IsLootTableValid(const Table& table) {
  return table && std::ranges::any_of(table->lootOdds, IsAvailable);
}

bool IsLootTableValid(const std::string& lootTableName) {
  return IsLootTableValid(GetLootTableConfig(lootTableName));
}

Table GetPrunedLootTableConfig(const Table& table) {
  if (!IsLootTableValid(table)) return nullptr;
  // A copy, so that the shared config keeps its full list. Only the list is copied: the entries in
  // it are still those of the original, and their places can differ.
  const auto pruned = std::make_shared<LootTableConfig>(*table);
  std::erase_if(pruned->lootOdds, std::not_fn(IsAvailable));
  return pruned;
}

int RollForLootOddsConfigIndex(const Table& table) {
  return CanRoll(table, "loot odds config") ? FindLootOddsConfigIndex(*table, Random::Value()) : -1;
}

// The odds are weights and need not add up to 1, because the roll is scaled by their total. With
// weights 1 and 3 the total is 4: a roll of 0.2 becomes 0.8 and picks the first, and 0.5 becomes
// 2, which is past 1 but below 4, and picks the second.
int FindLootOddsConfigIndex(const LootTableConfig& table, float roll) {
  const std::vector<int> candidates = FindCandidates(table);
  if (candidates.empty()) {
    Log::Error("Failed to roll for loot odds config from table " + table.name + " with a roll of 0");
    return -1;
  }

  float total = 0;
  for (const int place : candidates) total += table.lootOdds[place]->odds;
  float sum = 0;
  for (const int place : candidates) {
    sum += table.lootOdds[place]->odds;
    // Strictly less, so a roll on a boundary goes to the next entry: with weights 1 and 3, a roll
    // of 0.25 becomes 1 and picks the second.
    if (roll * total < sum) return place;
  }
  return candidates.back();  // the highest roll belongs to the last entry
}

std::shared_ptr<ILoot> RollForLoot(const Table& table) {
  if (!CanRoll(table, "loot")) return nullptr;
  // A failed roll gives -1, for which the table has no entry, so it ends in the error below.
  const auto entry = table->GetLootOddsByIndex(RollForLootOddsConfigIndex(table));
  if (entry && entry->loot) return entry->loot;
  Log::Error("Failed to roll for loot from table " + table->name +
             "; lootOddsConfig or lootOddsConfig.loot are not set");
  return nullptr;
}

std::shared_ptr<ILoot> RollForLoot(const std::string& lootTableName) {
  const Table table = FindTableToRoll(lootTableName, "loot");
  return table ? RollForLoot(table) : nullptr;
}

Rewards RollForReward(const Table& table, bool apply) {
  const auto loot = RollForLoot(table);
  const auto reward = loot ? loot->GetReward() : nullptr;
  if (!reward) return {};
  // Applying can give something other than the drawn reward, so its own result is passed on;
  // otherwise the reward is returned untouched.
  return apply ? reward->Apply(1, /*displayMessage=*/false, nullptr) : Rewards{reward};
}

Rewards RollForReward(const std::string& lootTableName, bool apply) {
  const Table table = FindTableToRoll(lootTableName, "reward");
  return table ? RollForReward(table, apply) : Rewards();
}

Rewards RollForRewards(const Table& table, int count, bool apply, bool combine, bool sort) {
  // Checked once here, or a null table would warn again on each draw.
  if (!CanRoll(table, "rewards")) return {};
  if (count > MAX_DRAWS)
    Log::Warning(fmt::format("Cannot roll for {} rewards; drawing {}.", count, MAX_DRAWS));

  Rewards drawn;
  // A count of zero or less draws nothing.
  for (int draw = 0; draw < std::min(count, MAX_DRAWS); ++draw)
    Entries::Append(drawn, RollForReward(table, apply));
  return Arrange(std::move(drawn), combine, sort);
}

Rewards RollForRewards(const std::string& lootTableName, int count, bool apply, bool combine, bool sort) {
  const Table table = FindTableToRoll(lootTableName, "rewards");
  return table ? RollForRewards(table, count, apply, combine, sort) : Rewards();
}

Rewards Arrange(Rewards drawn, bool combine, bool sort) {
  // Combining comes first, so that the sorting sees the final rewards.
  if (combine) drawn = RewardHelper::CombineRewards(drawn);
  if (sort) RewardHelper::SortRewards(drawn);
  return drawn;
}

}  // namespace LootHelper
