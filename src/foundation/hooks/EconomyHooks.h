#pragma once

#include <functional>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"

namespace FeatureHooks {

inline std::function<bool()> tryGrantUser = [] { return false; };
inline Event<const std::string&> statisticModifiedEvent;
/// Every configured resource with the amount that the player holds.
inline std::function<OrderedMap<std::string, int>()> cloneResourceAmounts = [] {
  return OrderedMap<std::string, int>();
};
inline std::function<int(const std::string& resourceName)> getResourceAmount = [](const std::string&) {
  return 0;
};
inline std::function<std::string(const std::string& resourceName)> getResourceAnalyticsName =
    [](const std::string&) { return ""; };
/// The name under which a resource has its texts and its icon: an event's resource ends in the event's theme.
inline std::function<std::string(const std::string& resourceName)> getThemedResourceName =
    [](const std::string& resourceName) { return resourceName; };

}  // namespace FeatureHooks
