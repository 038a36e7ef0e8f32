#pragma once

#include <memory>
#include <string>

#include "economy/costs/ICost.h"

/// One offer of a buy dialog: so many moves, or seconds, for this cost.
class AmountCostConfig {
 public:
  int amount = 0;
  std::shared_ptr<ICost> cost;

  AmountCostConfig() = default;
  AmountCostConfig(int amount, std::shared_ptr<ICost> cost) : amount(amount), cost(std::move(cost)) {}

  std::shared_ptr<Sprite> GetCostIcon() const { return cost ? cost->GetIcon() : nullptr; }
  std::string LocalizeCostAmount() const { return cost ? cost->LocalizeAmount(1) : ""; }

  BOOST_DESCRIBE_CLASS(AmountCostConfig, (), (amount, cost), (), ())
};
