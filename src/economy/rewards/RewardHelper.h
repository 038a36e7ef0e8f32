#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/Amounts.h"
#include "economy/Entries.h"
#include "economy/rewards/IReward.h"

class ItemReward;
class ResourceReward;

struct RewardSetConfig {
  std::string name;
  Rewards rewards;

  BOOST_DESCRIBE_CLASS(RewardSetConfig, (), (name, rewards), (), ())
};

struct RewardsConfig {
  std::vector<std::shared_ptr<RewardSetConfig>> rewardSets;

  BOOST_DESCRIBE_CLASS(RewardsConfig, (), (rewardSets), (), ())
};

/// What can be done with a list of rewards. Empty places in it don't count.
namespace RewardHelper {

std::shared_ptr<RewardsConfig> GetConfig();
std::shared_ptr<RewardSetConfig> GetRewardSetConfig(const std::string& rewardSetName);

/// One after another, so that each sees what those before it changed. Gives what the player really got.
Rewards ApplyRewards(const Rewards& rewards, int applicationCount = 1, bool displayMessages = false,
                     SceneObject* dooberOrigin = nullptr, bool applyNonResourceRewardsOnly = false);

/// Those that can't be combined first, then one for each key, in the order in which the keys were met.
Rewards CombineRewards(const Rewards& rewards, bool sort = false);
Rewards CombineRewardSetsRewards(const std::vector<std::string>& rewardSetNames, bool sort = false);
/// Among rewards of one class, the larger first.
void SortRewards(Rewards& rewards);

bool WithinRewardLimits(const Rewards& rewards);  ///< for one more application
int GetRewardLimits(const Rewards& rewards);      ///< the lowest ceiling, whatever is owned already
int CountApplicationsThatFit(const Rewards& rewards, int wanted);

/// The sum of the positive amounts, for each resource that has some.
Amounts::ByName GetResourceRewardAmounts(const Rewards& rewards);
std::shared_ptr<ItemReward> GetItemReward(const Rewards& rewards, const std::string& itemName);
std::shared_ptr<ResourceReward> GetResourceReward(const Rewards& rewards, const std::string& resourceName);

template <class T>
std::vector<std::shared_ptr<T>> GetRewards(const Rewards& rewards) {
  return Entries::AllOf<T>(rewards);
}
/// The first, with a warning when there are several.
template <class T>
std::shared_ptr<T> GetReward(const Rewards& rewards) {
  return Entries::SingleOf<T>(rewards);
}
template <class T>
bool HasReward(const Rewards& rewards) {
  return !GetRewards<T>(rewards).empty();
}

std::string LocalizeRewards(const Rewards& rewards);
std::string SummarizeRewards(const Rewards& rewards, bool combine);
Quorvane::ResourceAnalyticsEntries GetResourceAnalyticsEntries(const Rewards& rewards, bool combine);
ValueList PackResourceAnalyticsEntries(const Rewards& rewards, bool combine);

}  // namespace RewardHelper
