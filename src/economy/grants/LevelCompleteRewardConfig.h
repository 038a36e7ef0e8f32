#pragma once

#include <string>

#include "economy/rewards/IReward.h"
#include "foundation/config/IPrerequisite.h"

/// One of the things that a won level can pay.
class LevelCompleteRewardConfig {
 public:
  std::string name;
  Prerequisites prereqs;
  Rewards rewards;

  BOOST_DESCRIBE_CLASS(LevelCompleteRewardConfig, (), (name, prereqs, rewards), (), ())
};
