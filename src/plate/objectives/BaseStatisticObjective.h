/*
 * Shares context, amount and comparison among statistic objectives, which differ only in the name
 * that they give.
 */
#pragma once

#include "economy/statistics/StatisticContext.h"
#include "plate/objectives/BaseObjective.h"

/// Measures one of the player's statistics.
class BaseStatisticObjective : public BaseObjective {
 public:
  StatisticContext context = StatisticContext::Game;
  // 0 counts as not set, so it can't serve as a configured goal.
  int value = 0;  ///< the required amount
  std::string comparisonType = "ge";

  int GetRequiredAmount() const override;
  int GetCurrentAmount() const override;
  std::string GetComparisonType() const override { return comparisonType; }
  virtual std::string GetStatisticName() const = 0;

  BOOST_DESCRIBE_CLASS(BaseStatisticObjective, (BaseObjective), (context, value, comparisonType), (), ())
};
