#pragma once

#include <memory>
#include <string>

#include "economy/Amounts.h"
#include "economy/loot/BaseLootReward.h"

/// Draws from several loot tables.
class LootTablesReward : public BaseLootReward {
 public:
  Amounts::ByName rolls;  ///< the draws from each table

  Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) override;
  virtual std::shared_ptr<LootTableConfig> GetLootTableConfig(const std::string& lootTableName) const;

  BOOST_DESCRIBE_CLASS(LootTablesReward, (BaseLootReward), (rolls), (), ())
};
