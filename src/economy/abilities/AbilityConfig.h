#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/effects/IEffect.h"
#include "foundation/config/IPrerequisite.h"
#include "foundation/util/ICellData.h"

class AbilityConfig : public ICellData {
 public:
  std::string name;
  std::string category;
  int cooldown = 0;     ///< seconds from the end of one window until the next may open
  int maxDuration = 0;  ///< seconds from a window's start; below 1 for no limit
  Prerequisites prereqs;
  Effects effects;

  std::string GetId() const override { return name; }

  BOOST_DESCRIBE_CLASS(AbilityConfig, (), (name, category, cooldown, maxDuration, prereqs, effects), (), ())
};

struct AbilitiesConfig {
  std::vector<std::shared_ptr<AbilityConfig>> abilities;

  BOOST_DESCRIBE_CLASS(AbilitiesConfig, (), (abilities), (), ())
};
