#pragma once

#include <string>

#include "economy/loot/BaseLoot.h"

/// Gives the player nothing: it tells a level which mechanic to place.
class MechanicLoot : public BaseLoot {
 public:
  std::string mechanicName;

  /// One draw from a table of these. Empty for a blank, and with a warning when it gives anything else.
  static std::string RollForMechanicName(const std::string& lootTableName);

  BOOST_DESCRIBE_CLASS(MechanicLoot, (BaseLoot), (mechanicName), (), ())
};
