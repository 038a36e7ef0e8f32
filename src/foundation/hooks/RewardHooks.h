/*
 * Lets callers reach rewards, trophies and the inbox through replaceable functions, without
 * including the code that supplies them. Until one is assigned, questions answer false or an empty
 * map and dialogs do not open, so a caller needs no check for an empty function.
 */
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"

class IReward;

namespace FeatureHooks {

inline std::function<bool()> tryDisplayScratchInterstitial = [] { return false; };
/// What a word adds to each statistic that a letter objective of an active trophy counts.
inline std::function<OrderedMap<std::string, int>(const std::string& word)>
    getActiveLetterSetStatisticObjectiveCompliedCount =
        [](auto&&...) { return OrderedMap<std::string, int>(); };

// False can also mean that no function has been assigned yet.
inline std::function<bool()> isDailyRewardReady = [] { return false; };
inline std::function<void(const std::string& origin)> displayDailyRewardsDialog = [](auto&&...) {};
inline std::function<void(const std::string& origin)> displayInboxDialog = [](auto&&...) {};
inline std::function<void(const std::string& origin, const std::vector<std::string>& categories,
                          bool hideCurrentDialog)>
    displayTrophiesDialog = [](auto&&...) {};

}  // namespace FeatureHooks
