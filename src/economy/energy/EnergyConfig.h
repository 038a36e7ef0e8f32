#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/conditions/ConditionalConfig.h"

class ResourceCost;

class EnergyConfig : public ConditionalConfig {
 public:
  std::string name;
  std::string category;
  int maxAmount = 0;                         ///< up to which it recharges; rewards can go beyond
  int rechargePeriod = 0;                    ///< seconds for one unit; below 1 it never recharges
  std::shared_ptr<ResourceCost> refillCost;  ///< none when it can't be bought
  bool trackSpend = false;                   ///< whether a statistic counts what is spent

  BOOST_DESCRIBE_CLASS(EnergyConfig, (ConditionalConfig),
                       (name, category, maxAmount, rechargePeriod, refillCost, trackSpend), (), ())
};

struct EnergiesConfig {
  std::vector<std::shared_ptr<EnergyConfig>> energies;

  BOOST_DESCRIBE_CLASS(EnergiesConfig, (), (energies), (), ())
};
