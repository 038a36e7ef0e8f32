#include "economy/costs/CostHelper.h"

#include "economy/Reporting.h"

std::string CostHelper::SummarizeCosts(const Costs& costs) {
  return Reporting::JoinSummaries(costs);
}

Quorvane::ResourceAnalyticsEntries CostHelper::GetResourceAnalyticsEntries(const Costs& costs) {
  return Reporting::CollectEntries(costs);
}
