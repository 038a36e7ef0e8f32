#pragma once

#include <memory>
#include <string_view>

#include "economy/rewards/BaseIndeterminateReward.h"

class LootTableConfig;

/// Draws from loot tables, each applied as it is drawn.
class BaseLootReward : public BaseIndeterminateReward {
 public:
  bool combine = false, sort = true;  ///< what was drawn

  static constexpr std::string_view ALWAYS_WRITTEN[] = {"sort"};
  BOOST_DESCRIBE_CLASS(BaseLootReward, (BaseIndeterminateReward), (combine, sort), (), ())

 protected:
  bool RequireTable(const std::shared_ptr<LootTableConfig>& table) const;  ///< warns when there is none
};
