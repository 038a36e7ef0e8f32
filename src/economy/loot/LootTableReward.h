/*
 * Gives a number of draws from one named loot table, with texts and an icon of the table's own.
 */
#pragma once

#include <memory>
#include <string>

#include "economy/loot/BaseLootReward.h"

/// Draws from one loot table.
class LootTableReward : public BaseLootReward {
 public:
  std::string name;
  int count = 1;

  Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) override;
  // Virtual, so a derived reward can choose another table; Apply goes through it, and null means
  // no draws.
  virtual std::shared_ptr<LootTableConfig> GetLootTableConfig() const;

  std::shared_ptr<Sprite> GetIcon() const override;
  std::string LocalizeAmount(int applicationCount) const override;
  std::string LocalizeName() const override;
  Replacements GetLocalizationReplacements(int applicationCount) const override;

  BOOST_DESCRIBE_CLASS(LootTableReward, (BaseLootReward), (name, count), (), ())
};
