#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/conditions/IPrerequisite.h"

class ResourceCost;

class EnergyConfig {
 public:
  std::string name;
  std::string category;
  int maxAmount = 0;                         ///< up to which it recharges; rewards can go beyond
  int rechargePeriod = 0;                    ///< seconds for one unit; below 1 it never recharges
  std::shared_ptr<ResourceCost> refillCost;  ///< none when it can't be bought
  bool trackSpend = false;                   ///< whether a statistic counts what is spent
  Prerequisites prereqs;

  bool CheckPrerequisites() const;

  BOOST_DESCRIBE_CLASS(EnergyConfig, (),
                       (name, category, maxAmount, rechargePeriod, refillCost, trackSpend, prereqs), (), ())
};

struct EnergiesConfig {
  std::vector<std::shared_ptr<EnergyConfig>> energies;

  BOOST_DESCRIBE_CLASS(EnergiesConfig, (), (energies), (), ())
};
