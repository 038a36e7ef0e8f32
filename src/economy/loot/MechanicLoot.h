#pragma once

#include <string>

#include "economy/loot/BaseLoot.h"

/// Gives the player nothing: it tells a level which mechanic to place.
class MechanicLoot : public BaseLoot {
 public:
  std::string mechanicName;

  BOOST_DESCRIBE_CLASS(MechanicLoot, (BaseLoot), (mechanicName), (), ())
};
