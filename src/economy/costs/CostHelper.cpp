#include "economy/costs/CostHelper.h"

#include <algorithm>

#include "economy/Amounts.h"
#include "economy/Reporting.h"
#include "economy/costs/ResourceCost.h"

namespace CostHelper {

/// One cost for each balance that is paid from.
static Costs SumByBalance(const Costs& costs) {
  Costs sums;
  const auto tryAddToSum = [&](const ICost& cost) {
    for (auto& sum : sums)
      if (auto combined = sum->TryCombine(cost)) {
        sum = std::move(combined);
        return true;
      }
    return false;
  };
  for (const auto& cost : costs)
    if (cost && !tryAddToSum(*cost)) sums.push_back(cost);
  return sums;
}

bool CheckCosts(const Costs& costs, int count) {
  bool canPay = true;
  for (const auto& cost : SumByBalance(costs)) canPay &= cost->Check(count);  // each faulty one gets to warn
  return canPay;
}

Costs DeductCosts(const Costs& costs, int count) {
  if (!CheckCosts(costs, count)) return {};
  Costs paid;
  for (const auto& cost : costs)
    if (cost) paid.push_back(cost->TryDeduct(count, /*skipCheck=*/true));
  return paid;
}

int GetPurchasableCount(const Costs& costs) {
  const Costs sums = SumByBalance(costs);
  int count = sums.empty() ? 0 : Amounts::UNLIMITED;
  for (const auto& cost : sums) count = std::min(count, cost->GetPurchasableCount());
  return std::max(0, count);
}

Rewards GetAllowanceRewards(const Costs& costs, int count) {
  Rewards allowances;
  for (const auto& cost : SumByBalance(costs))
    if (auto allowance = cost->GetAllowanceReward(count)) allowances.push_back(std::move(allowance));
  return allowances;
}

std::shared_ptr<ResourceCost> GetResourceCost(const Costs& costs, const std::string& resourceName) {
  if (resourceName.empty()) return nullptr;
  return Entries::FirstOf<ResourceCost>(
      costs, [&](const ResourceCost& cost) { return cost.resourceName == resourceName; });
}

std::string LocalizeCosts(const Costs& costs) {
  return Reporting::JoinDescriptions(costs);
}

std::string SummarizeCosts(const Costs& costs) {
  return Reporting::JoinSummaries(costs);
}

Quorvane::ResourceAnalyticsEntries GetResourceAnalyticsEntries(const Costs& costs) {
  return Reporting::CollectEntries(costs);
}

}  // namespace CostHelper
