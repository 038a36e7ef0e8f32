#pragma once

#include <optional>

#include "economy/rewards/IReward.h"
#include "foundation/config/IPrerequisite.h"

/// What the game offers a player for signing in with the publisher.
class HarbindaConfig {
 public:
  Prerequisites loginBadgePrereqs;
  std::optional<Rewards> loginRewards;  ///< an empty list counts as granted, a missing one does not

  BOOST_DESCRIBE_CLASS(HarbindaConfig, (), (loginBadgePrereqs, loginRewards), (), ())
};
