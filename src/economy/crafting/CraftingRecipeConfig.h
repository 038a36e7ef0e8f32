#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/conditions/ConditionalConfig.h"
#include "economy/costs/ICost.h"
#include "economy/rewards/IReward.h"

/// Turns its costs into its rewards, at once.
class CraftingRecipeConfig : public ICellData {
 public:
  std::string name;
  std::string category;
  Prerequisites enabledPrereqs;  ///< for being shown among the friends
  Prerequisites lockedPrereqs;   ///< for being crafted: it is locked while they fail
  Costs costs;
  Rewards rewards;

  std::string GetId() const override { return name; }
  std::string LocalizeName() const;
  bool CheckEnabledPrerequisites() const;
  bool CheckLockedPrerequisites() const;

  BOOST_DESCRIBE_CLASS(CraftingRecipeConfig, (),
                       (name, category, enabledPrereqs, lockedPrereqs, costs, rewards), (), ())
};

class CraftingConfig : public ConditionalConfig {
 public:
  std::vector<std::shared_ptr<CraftingRecipeConfig>> recipes;

  BOOST_DESCRIBE_CLASS(CraftingConfig, (ConditionalConfig), (recipes), (), ())
};
