/*
 * Turns the chosen amount into a count, working out MAX from the costs.
 */
#include "economy/costs/AmountChoice.h"

#include <algorithm>

#include "economy/costs/CostHelper.h"

int AmountChoice::CountFor(const Costs& costs) const {
  return Get() == MAX ? std::max(1, CostHelper::GetPurchasableCount(costs)) : Get();
}
