#pragma once

#include <climits>
#include <string>

#include "economy/conditions/BaseValidatablePrerequisite.h"
#include "economy/statistics/StatisticContext.h"

/// A statistic lies in a range, and on one of its steps: "every third level from the fifth on".
class StatisticRangeAndIntervalPrerequisite : public BaseValidatablePrerequisite {
 public:
  StatisticContext context = StatisticContext::Game;
  std::string name;
  int min = 0, max = INT_MAX;
  int interval = 0;  ///< below 1 every value is a step

  BOOST_DESCRIBE_CLASS(StatisticRangeAndIntervalPrerequisite, (BaseValidatablePrerequisite),
                       (context, name, min, max, interval), (), ())

 private:
  bool IsComplete() const override { return IsSet(name, "name"); }
  bool Holds() const override;
  bool Force(bool passes) override;
};
