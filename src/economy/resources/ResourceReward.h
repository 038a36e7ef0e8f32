#pragma once

#include "economy/rewards/IReward.h"

/// An amount of one resource.
class ResourceReward : public IReward {
 public:
  std::string resourceName;
  int amount = 0;
};
