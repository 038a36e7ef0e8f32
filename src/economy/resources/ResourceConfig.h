#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/Amounts.h"
#include "economy/conditions/ConditionalConfig.h"

struct ResourceGeneratorConfig {
  int bonus = 0;
  int interval = 0;  ///< seconds

  BOOST_DESCRIBE_CLASS(ResourceGeneratorConfig, (), (bonus, interval), (), ())
};

class ResourceConfig : public ConditionalConfig {
 public:
  std::string name;
  std::string category;
  int limit = Amounts::UNLIMITED;
  int lootLimit = Amounts::UNLIMITED;                  ///< from this balance on, loot tables pass it over
  bool trackSpend = false;                             ///< whether a statistic counts what is spent
  std::shared_ptr<ResourceGeneratorConfig> generator;  ///< works while the conditions hold
  std::string analyticsName;

  BOOST_DESCRIBE_CLASS(ResourceConfig, (ConditionalConfig),
                       (name, category, limit, lootLimit, trackSpend, generator, analyticsName), (), ())
};

struct ResourcesConfig {
  std::vector<std::shared_ptr<ResourceConfig>> resources;

  BOOST_DESCRIBE_CLASS(ResourcesConfig, (), (resources), (), ())
};
