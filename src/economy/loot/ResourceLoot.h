#pragma once

#include <memory>
#include <string>

#include "economy/loot/BaseLoot.h"

/// An amount of a resource, or as much of it as the player has room for.
class ResourceLoot : public BaseLoot {
 public:
  std::string resourceName;
  int amount = 0;
  bool ignoresLootLimit = false;  ///< for a table that has nothing like it to give instead

  std::shared_ptr<IReward> GetReward() const override;
  bool IsLimited() const override { return true; }
  bool HasReachedLimit() const override;

  BOOST_DESCRIBE_CLASS(ResourceLoot, (BaseLoot), (resourceName, amount, ignoresLootLimit), (), ())
};
