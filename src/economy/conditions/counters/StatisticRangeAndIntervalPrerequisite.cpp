/*
 * Passes for a statistic within a range that also lies on a step counted from `min`.
 */
#include "economy/conditions/counters/StatisticRangeAndIntervalPrerequisite.h"

#include <algorithm>

#include "economy/Amounts.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(StatisticRangeAndIntervalPrerequisite)

bool StatisticRangeAndIntervalPrerequisite::Holds() const {
  const int64_t value = StatisticManager::instance().GetStatisticValue(name, context);
  // Steps start at `min`, not 0: with min 5 and interval 10, 15 passes and 10 doesn't. An interval
  // below 1 accepts the whole range.
  return min <= value && value <= max && (interval < 1 || (value - min) % interval == 0);
}

bool StatisticRangeAndIntervalPrerequisite::Force(bool passes) {
  const int secondStep = Amounts::Sum(min, std::max(0, interval));
  // Prefers the second step: min 5 and interval 10 give 15, or 5 when max is 12. Failing writes 4.
  const int passing = secondStep <= max ? secondStep : min;
  StatisticManager::instance().SetStatisticValue(name, passes ? passing : Amounts::Sum(min, -1), context,
                                                 /*saveUser=*/false, /*triggerEvent=*/true);
  return true;
}
