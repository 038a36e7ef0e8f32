/*
 * Takes an objective's current amount from the statistic that its subclass names and its required
 * amount from configuration; a field that isn't set makes the amount 0.
 */
#include "plate/objectives/BaseStatisticObjective.h"

#include "economy/statistics/StatisticManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(BaseStatisticObjective)

int BaseStatisticObjective::GetRequiredAmount() const {
  return IsFieldSet(value != 0, "value") ? value : 0;
}

int BaseStatisticObjective::GetCurrentAmount() const {
  const std::string name = GetStatisticName();
  return IsFieldSet(!name.empty(), "statisticName")
             ? StatisticManager::instance().GetStatisticValue(name, context)
             : 0;
}
