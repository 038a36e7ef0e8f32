#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/loot/ILoot.h"

struct LootOddsConfig {
  float odds = 0;  ///< a weight; at 0 or below it is never drawn
  std::shared_ptr<ILoot> loot;

  BOOST_DESCRIBE_CLASS(LootOddsConfig, (), (odds, loot), (), ())
};

class LootTableConfig {
 public:
  std::string name;
  std::vector<std::shared_ptr<LootOddsConfig>> lootOdds;

  std::shared_ptr<LootOddsConfig> GetLootOddsByIndex(int index) const;  ///< none outside the list

  BOOST_DESCRIBE_CLASS(LootTableConfig, (), (name, lootOdds), (), ())
};

struct LootsConfig {
  std::vector<std::shared_ptr<LootTableConfig>> lootTables;

  BOOST_DESCRIBE_CLASS(LootsConfig, (), (lootTables), (), ())
};
