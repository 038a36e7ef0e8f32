/*
 * Checks, pays and describes lists of costs. Costs that name the same balance in their charge are
 * added up, because each could be payable alone while together they are not. DeductCosts relies on
 * CheckCosts for this and then pays without further checks.
 */
#include "economy/costs/CostHelper.h"

#include <algorithm>
#include <map>

#include "economy/Amounts.h"
#include "economy/Reporting.h"
#include "economy/costs/ResourceCost.h"

namespace CostHelper {

/// How often the balances cover all that the list charges to them.
static int CountCoveredPayments(const Costs& costs) {
  std::map<std::string, int64_t> sums;
  int64_t count = Amounts::UNLIMITED;
  for (const auto& cost : costs) {
    const auto charge = cost ? cost->GetCharge() : std::nullopt;
    if (!charge || charge->price == 0) continue;
    // The sum grows with each cost on the same balance. With 100 owned and prices of 30 and 20,
    // this gives 100 / 30 = 3, then 100 / 50 = 2, so 2 payments are covered. Prices of 0 are
    // skipped above, which also avoids dividing by zero.
    count = std::min(count, charge->balance / (sums[charge->balanceName] += charge->price));
  }
  return int(count);
}

bool CheckCosts(const Costs& costs, int count) {
  bool canPay = true;
  for (const auto& cost : costs)
    if (cost) canPay &= cost->Check(count);  // each faulty one gets to warn
  return canPay && CountCoveredPayments(costs) >= std::max(1, count);
}

Costs DeductCosts(const Costs& costs, int count) {
  // Everything is checked before the first deduction, since nothing here gives back a part already
  // paid.
  if (!CheckCosts(costs, count)) return {};
  Costs paid;
  for (const auto& cost : costs)
    if (cost) paid.push_back(cost->TryDeduct(count, /*skipCheck=*/true));
  return paid;
}

int GetPurchasableCount(const Costs& costs) {
  const Costs present = GetCosts<ICost>(costs);
  int count = present.empty() ? 0 : CountCoveredPayments(present);
  // A cost's own limit counts too: a free ResourceCost reports 1 and so holds the whole list to 1.
  for (const auto& cost : present) count = std::min(count, cost->GetPurchasableCount());
  return std::max(0, count);
}

Rewards GetAllowanceRewards(const Costs& costs, int count) {
  Rewards allowances;
  for (const auto& cost : GetCosts<ICost>(costs))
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
