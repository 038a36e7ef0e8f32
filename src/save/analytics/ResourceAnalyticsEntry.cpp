/*
 * Turns resource entries into maps, either for a row each or as one list value.
 */
#include "save/analytics/ResourceAnalyticsEntry.h"

#include "save/analytics/AnalyticsEvent.h"

namespace Quorvane {

ValueMap ResourceAnalyticsEntry::ToDictionary() const {
  return {{"resource_type", AsField(type)},
          {"resource_subtype", AsField(subtype)},
          {"resource_quantity", quantity},
          {"resource_balance", balance}};
}

Value PackEntries(const ResourceAnalyticsEntries& entries) {
  // No entries give none, not an empty list.
  if (entries.empty()) return {};
  ValueList maps;
  for (const auto& entry : entries) maps.push_back(entry.ToDictionary());
  return maps;
}

}  // namespace Quorvane
