#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/Entries.h"
#include "economy/costs/ICost.h"
#include "economy/rewards/IReward.h"

class ResourceCost;

/// What can be done with a list of costs. Empty places in it don't count, and costs that are paid from the
/// same balance are checked together.
namespace CostHelper {

bool CheckCosts(const Costs& costs, int count = 1);
/// All or nothing. Gives what was paid.
Costs DeductCosts(const Costs& costs, int count = 1);
int GetPurchasableCount(const Costs& costs);  ///< 0 without costs
/// For each cost, what lifts the player exactly to its price.
Rewards GetAllowanceRewards(const Costs& costs, int count = 1);

std::shared_ptr<ResourceCost> GetResourceCost(const Costs& costs, const std::string& resourceName);
template <class T>
std::vector<std::shared_ptr<T>> GetCosts(const Costs& costs) {
  return Entries::AllOf<T>(costs);
}
/// The first, with a warning when there are several.
template <class T>
std::shared_ptr<T> GetCost(const Costs& costs) {
  return Entries::SingleOf<T>(costs);
}

std::string LocalizeCosts(const Costs& costs);
std::string SummarizeCosts(const Costs& costs);
Quorvane::ResourceAnalyticsEntries GetResourceAnalyticsEntries(const Costs& costs);

}  // namespace CostHelper
