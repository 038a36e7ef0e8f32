#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/Amounts.h"
#include "economy/conditions/IPrerequisite.h"

struct ResourceGeneratorConfig {
  int bonus = 0;
  int interval = 0;  ///< seconds

  BOOST_DESCRIBE_CLASS(ResourceGeneratorConfig, (), (bonus, interval), (), ())
};

class ResourceConfig {
 public:
  std::string name;
  std::string category;
  int limit = Amounts::UNLIMITED;
  int lootLimit = Amounts::UNLIMITED;  ///< from this balance on, loot tables pass it over
  bool trackSpend = false;             ///< whether a statistic counts what is spent
  Prerequisites prereqs;               ///< for its generator
  std::shared_ptr<ResourceGeneratorConfig> generator;
  std::string analyticsName;

  bool CheckPrerequisites() const;

  BOOST_DESCRIBE_CLASS(ResourceConfig, (),
                       (name, category, limit, lootLimit, trackSpend, prereqs, generator, analyticsName), (),
                       ())
};

struct ResourcesConfig {
  std::vector<std::shared_ptr<ResourceConfig>> resources;

  BOOST_DESCRIBE_CLASS(ResourcesConfig, (), (resources), (), ())
};
