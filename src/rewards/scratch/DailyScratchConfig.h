#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "economy/conditions/ConditionalConfig.h"
#include "economy/loot/ILoot.h"
#include "economy/rewards/IReward.h"

/// A card for each day. One whose loot table has N loots has N × N cells; loots count from 1.
class DailyScratchConfig : public ConditionalConfig {
 public:
  Prerequisites interstitialPrereqs;  ///< for showing the card unasked after a start
  int openPeriod = 0;                 ///< seconds in which a card can be played
  int closePeriod = 0;                ///< seconds from its prize to the next card
  std::vector<std::string>
      lootTableNames;  ///< by day; each only once, since it is its card's name in the save

  int GetLootTableIndex(const std::string& table) const;  ///< -1 for one that is not listed
  std::string GetLootTableName(int index) const;
  bool IsLastLootTable(const std::string& table) const;

  int GetRewardCount(const std::string& table) const;
  int GetCellCount(const std::string& table) const;
  int GetLootIndex(const std::string& table, const std::shared_ptr<ILoot>& loot) const;  ///< 0 for a stranger
  /// Made anew each time: amounts are cut to the room that the player has now.
  Rewards GetRewards(const std::string& table) const;
  std::shared_ptr<IReward> GetReward(const std::string& table, int rewardIndex) const;

  BOOST_DESCRIBE_CLASS(DailyScratchConfig, (ConditionalConfig),
                       (interstitialPrereqs, openPeriod, closePeriod, lootTableNames), (), ())

 private:
  using Loots = std::vector<std::shared_ptr<ILoot>>;

  Loots GetLoots(const std::string& table) const;
  void ReadLootTables() const;

  mutable std::map<std::string, Loots> m_lootsByTable;
};
