/*
 * Answers which loot table belongs to which day of the run, and how large a card it makes. Every
 * question about prizes goes through GetLoots, which has ReadLootTables gather the loots of the
 * listed tables into m_lootsByTable on first use; the map is mutable because the questions are
 * const. A loot's place in its list, counted from 1, is its number, so GetLootIndex and GetReward
 * lead from a drawn loot to its reward. Days count from 0.
 */
#include "rewards/scratch/DailyScratchConfig.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/Entries.h"
#include "economy/loot/LootHelper.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(DailyScratchConfig)

namespace {

/// -1 when it is not there.
int IndexOf(const auto& list, const auto& entry) {
  const auto found = std::ranges::find(list, entry);
  return found == list.end() ? -1 : int(found - list.begin());
}

}  // namespace

// --- days

int DailyScratchConfig::GetLootTableIndex(const std::string& table) const {
  if (table.empty()) {
    Log::Warning("Cannot get loot table index; lootTableName is not set");
    return -1;
  }
  if (lootTableNames.empty()) Log::Warning("Cannot get loot table index; lootTableNames is not set");
  return IndexOf(lootTableNames, table);
}

std::string DailyScratchConfig::GetLootTableName(int index) const {
  if (index >= 0 && index < std::ssize(lootTableNames)) return lootTableNames[index];
  Log::Warning(lootTableNames.empty() ? "Cannot get loot table name; lootTableNames is not set"
                                      : "Cannot get loot table name; index is out of range");
  return "";
}

bool DailyScratchConfig::IsLastLootTable(const std::string& table) const {
  if (lootTableNames.empty() || table.empty()) {
    Log::Warning(lootTableNames.empty() ? "Cannot chek loot table name; lootTableNames is not set"
                                        : "Cannot chek loot table name; lootTableName is not set");
    return false;
  }
  // A table that is not listed gives -1 + 1 = 0, which cannot equal the size of a list that has
  // entries.
  return IndexOf(lootTableNames, table) + 1 == std::ssize(lootTableNames);
}

// --- prizes

void DailyScratchConfig::ReadLootTables() const {
  if (lootTableNames.empty()) Log::Warning("Cannot get rewards; lootTableNames is not set");
  for (size_t day = 0; day < lootTableNames.size(); ++day) {
    const std::string& name = lootTableNames[day];
    if (name.empty()) {
      Log::Warning(
          fmt::format("Cannot set reward for loot table; lootTableNames entry \"{}\" is not set", day));
    } else if (!m_lootsByTable.try_emplace(name).second) {
      // The first day keeps its loots; adding them again would double the loots and so enlarge the
      // card.
      Log::Error("The loot table " + name + " is the scratch card of more than one day.");
    } else if (const auto table = LootHelper::GetLootTableConfig(name); !table || table->lootOdds.empty()) {
      Log::Warning("Cannot get rewards; lootTableConfig or lootOdds is null.");
    } else {
      // The entry was made by try_emplace above, so a table without usable loots stays in the map
      // with an empty list.
      for (const auto& odds : table->lootOdds)
        if (odds && odds->loot) m_lootsByTable[name].push_back(odds->loot);
    }
  }
}

auto DailyScratchConfig::GetLoots(const std::string& table) const -> Loots {
  // Once it has an entry the map is not read again, so later changes to lootTableNames do not show
  // here.
  if (m_lootsByTable.empty()) ReadLootTables();
  return Entries::Find(m_lootsByTable, table);
}

int DailyScratchConfig::GetRewardCount(const std::string& table) const {
  return int(GetLoots(table).size());
}

int DailyScratchConfig::GetCellCount(const std::string& table) const {
  const int side = GetRewardCount(table);
  // With 3 loots this gives 9 cells. Two of each loot fill 6, so the seventh cell at the latest
  // brings a third of one kind.
  return side * side;
}

int DailyScratchConfig::GetLootIndex(const std::string& table, const std::shared_ptr<ILoot>& loot) const {
  // Compares pointers, so a loot is found only if it is the very object that the table holds; -1
  // then becomes 0, which is no loot.
  return IndexOf(GetLoots(table), loot) + 1;
}

Rewards DailyScratchConfig::GetRewards(const std::string& table) const {
  Rewards rewards;
  for (const auto& loot : GetLoots(table)) rewards.push_back(loot->GetReward());
  return rewards;
}

std::shared_ptr<IReward> DailyScratchConfig::GetReward(const std::string& table, int rewardIndex) const {
  const Loots loots = GetLoots(table);
  if (loots.empty()) Log::Warning("Cannot get reward; rewards is null or empty.");
  const auto loot = rewardIndex >= 1 ? Entries::At(loots, rewardIndex - 1) : nullptr;
  return loot ? loot->GetReward() : nullptr;
}
