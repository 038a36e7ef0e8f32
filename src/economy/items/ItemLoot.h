/*
 * Declares loot that yields a fixed count of one named item.
 */
#pragma once

#include <memory>
#include <string>

#include "economy/loot/BaseLoot.h"

/// A number of one item.
class ItemLoot : public BaseLoot {
 public:
  std::string name;
  int count = 0;

  std::shared_ptr<IReward> GetReward() const override;

  BOOST_DESCRIBE_CLASS(ItemLoot, (BaseLoot), (name, count), (), ())
};
