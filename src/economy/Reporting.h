#pragma once

#include <string>

#include "engine/core/Type.h"
#include "foundation/text/StringUtil.h"
#include "save/analytics/ResourceAnalyticsEntry.h"

/// Rewards and costs tell the player and analytics of themselves in the same way. `items` is a list of
/// either.
namespace Reporting {

/// The key of its description. Where there is one that shows an icon in the text, that.
std::string GetDescriptionKey(const auto& item, bool hasIcon) {
  return item.localizationKey.empty() ? ClassName(item) + (hasIcon ? "_Iconized" : "") : item.localizationKey;
}

std::string Join(const auto& items, const auto& describe) {
  std::string joined;
  for (const auto& item : items)
    if (item)
      joined = Quorvane::StringUtil::AppendWithCustomSeparator(std::move(joined), describe(*item), ", ");
  return joined;
}

std::string JoinDescriptions(const auto& items) {
  return Join(items, [](const auto& item) { return item.Localize(1); });
}

std::string JoinSummaries(const auto& items) {
  return Join(items, [](const auto& item) { return item.Summarize(); });
}

Quorvane::ResourceAnalyticsEntries CollectEntries(const auto& items) {
  Quorvane::ResourceAnalyticsEntries entries;
  for (const auto& item : items)
    if (auto entry = item ? item->GetResourceAnalyticsEntry() : std::nullopt)
      entries.push_back(std::move(*entry));
  return entries;
}

}  // namespace Reporting
