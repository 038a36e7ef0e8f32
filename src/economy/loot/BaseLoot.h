#pragma once

#include <memory>

#include "economy/loot/ILoot.h"

/// Base of all loot: without a reward and without a limit.
class BaseLoot : public ILoot {
 public:
  std::shared_ptr<IReward> GetReward() const override { return nullptr; }
  bool IsLimited() const override { return false; }
  bool HasReachedLimit() const override { return false; }

  BOOST_DESCRIBE_CLASS(BaseLoot, (ILoot), (), (), ())

 protected:
  /// Passes `isSet` on, and warns that there is no reward when it is false.
  bool Require(bool isSet, const char* field) const;
};
