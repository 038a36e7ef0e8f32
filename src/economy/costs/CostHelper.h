#pragma once

#include "economy/costs/ICost.h"

/// What can be asked of a list of costs. Empty places in it don't count.
namespace CostHelper {

std::string SummarizeCosts(const Costs& costs);
Quorvane::ResourceAnalyticsEntries GetResourceAnalyticsEntries(const Costs& costs);

}  // namespace CostHelper
