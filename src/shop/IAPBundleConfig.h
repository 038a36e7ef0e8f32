#pragma once

#include <string>

#include "economy/rewards/IReward.h"

/// Something that the store sells for real money.
class IAPBundleConfig {
 public:
  std::string name;
  std::string productId;
  std::string analyticsType;
  Rewards rewards;
};
