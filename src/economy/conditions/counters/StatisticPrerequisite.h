/*
 * Supplies the comparison base with a statistic, found by name and context, and the configured
 * `value`.
 */
#pragma once

#include <optional>
#include <string>

#include "economy/conditions/BaseComparisonPrerequisite.h"
#include "economy/statistics/StatisticContext.h"

/// Compares one of the player's statistics.
class StatisticPrerequisite : public BaseComparisonPrerequisite {
 public:
  // Has a usable default, so IsComplete doesn't ask for it.
  StatisticContext context = StatisticContext::Game;
  std::string name;
  int value = UNSET;

  BOOST_DESCRIBE_CLASS(StatisticPrerequisite, (BaseComparisonPrerequisite), (context, name, value), (), ())

 private:
  // Stops at a missing name, so one warning is logged at a time.
  bool IsComplete() const override { return IsSet(name, "name") && IsSet(value, "value"); }
  int GetConfiguredValue() const override { return value; }
  std::optional<int> GetCurrentValue() const override;
  bool SetCurrentValue(int newValue) override;
};
