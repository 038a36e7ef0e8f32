#pragma once

#include <memory>

#include "engine/core/Type.h"

class IReward;

/// What can be drawn from a loot table.
class ILoot {
 public:
  virtual ~ILoot() = default;
  /// Can depend on what the player owns: ask when it is given, and don't keep the answer.
  virtual std::shared_ptr<IReward> GetReward() const = 0;
  virtual bool IsLimited() const = 0;
  virtual bool HasReachedLimit() const = 0;

  BOOST_DESCRIBE_CLASS(ILoot, (), (), (), ())
};
