#pragma once

#include "economy/rewards/IReward.h"

/// What can be asked of a list of rewards. Empty places in it don't count.
namespace RewardHelper {

/// Those that can't be combined first, then one for each key, in the order in which the keys were met.
Rewards CombineRewards(const Rewards& rewards);
/// The sum of the positive amounts, for each resource that has some.
OrderedMap<std::string, int> GetResourceRewardAmounts(const Rewards& rewards);
std::string SummarizeRewards(const Rewards& rewards, bool combine);
Quorvane::ResourceAnalyticsEntries GetResourceAnalyticsEntries(const Rewards& rewards, bool combine);

}  // namespace RewardHelper
