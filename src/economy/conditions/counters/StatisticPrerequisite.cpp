/*
 * Reads and writes the compared statistic under its name and context.
 */
#include "economy/conditions/counters/StatisticPrerequisite.h"

#include "economy/statistics/StatisticManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(StatisticPrerequisite)

std::optional<int> StatisticPrerequisite::GetCurrentValue() const {
  return StatisticManager::instance().GetStatisticValue(name, context);
}

bool StatisticPrerequisite::SetCurrentValue(int newValue) {
  // Forcing asks for no save but does trigger the event that goes with a changed statistic.
  StatisticManager::instance().SetStatisticValue(name, newValue, context, /*saveUser=*/false,
                                                 /*triggerEvent=*/true);
  return true;
}
