#pragma once

#include "economy/IReward.h"

/// An amount of one resource.
class ResourceReward : public IReward {
 public:
  std::string resourceName;
  int amount = 0;
};
