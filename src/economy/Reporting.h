#pragma once

#include <string>

#include "save/analytics/ResourceAnalyticsEntry.h"

/// Rewards and costs report themselves to analytics in the same way. `items` is a list of either.
namespace Reporting {

std::string JoinSummaries(const auto& items) {
  std::string joined;
  for (const auto& item : items) {
    const std::string summary = item ? item->Summarize() : "";
    if (!summary.empty()) joined += joined.empty() ? summary : ", " + summary;
  }
  return joined;
}

Quorvane::ResourceAnalyticsEntries CollectEntries(const auto& items) {
  Quorvane::ResourceAnalyticsEntries entries;
  for (const auto& item : items)
    if (auto entry = item ? item->GetResourceAnalyticsEntry() : std::nullopt)
      entries.push_back(std::move(*entry));
  return entries;
}

}  // namespace Reporting
