#pragma once

#include <string>
#include <vector>

#include "engine/core/Value.h"

namespace Quorvane {

/// What one reward gave or one cost took, as analytics see it.
struct ResourceAnalyticsEntry {
  std::string type, subtype;
  Value quantity;  ///< negative for a cost
  Value balance;   ///< none for what the player holds no amount of

  ValueMap ToDictionary() const;
};

using ResourceAnalyticsEntries = std::vector<ResourceAnalyticsEntry>;

/// The list of their maps; none for no entries.
Value PackEntries(const ResourceAnalyticsEntries& entries);

}  // namespace Quorvane
