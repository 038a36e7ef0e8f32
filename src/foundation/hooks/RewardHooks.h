#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/core/OrderedMap.h"

namespace FeatureHooks {

inline std::function<bool()> tryDisplayScratchInterstitial = [] { return false; };
/// The admin inbox as JSON when it has changed since it was last taken.
inline std::function<std::optional<std::string>()> takeChangedAdminInbox = [] { return std::nullopt; };
/// What a word adds to each statistic that a letter objective of an active trophy counts.
inline std::function<OrderedMap<std::string, int>(const std::string& word)>
    getActiveLetterSetStatisticObjectiveCompliedCount =
        [](auto&&...) { return OrderedMap<std::string, int>(); };

}  // namespace FeatureHooks
