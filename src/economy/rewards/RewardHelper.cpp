/*
 * Works on whole lists of rewards: looks up configured sets, applies, merges and sorts rewards,
 * checks their limits and reports them for texts and analytics. CombineRewards is at the centre,
 * since joining sets, counting the applications that fit and the combined reports go through it.
 * The lists share their rewards through pointers, so merging makes new rewards and leaves those of
 * the configuration unchanged.
 */
#include "economy/rewards/RewardHelper.h"

#include <algorithm>
#include <map>
#include <typeindex>

#include "economy/Reporting.h"
#include "economy/items/ItemReward.h"
#include "economy/resources/ResourceReward.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/OrderedMap.h"
#include "engine/scene/SceneObject.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/util/StableSort.h"

REGISTER_TYPE(RewardSetConfig)
REGISTER_TYPE(RewardsConfig)

namespace RewardHelper {

std::shared_ptr<RewardsConfig> GetConfig() {
  return ConfigManager::instance().GetConfig<RewardsConfig>("config", "RewardsConfig");
}

std::shared_ptr<RewardSetConfig> GetRewardSetConfig(const std::string& rewardSetName) {
  if (rewardSetName.empty()) {
    Log::Warning("Cannot get reward set config; rewardSetName is null or empty.");
    return nullptr;
  }
  const auto config = GetConfig();
  // Null without a config; CombineRewardSetsRewards leaves such a set out.
  return config ? Entries::Named(config->rewardSets, rewardSetName) : nullptr;
}

Rewards ApplyRewards(const Rewards& rewards, int applicationCount, bool displayMessages,
                     SceneObject* dooberOrigin, bool applyNonResourceRewardsOnly) {
  Rewards applied;
  for (const auto& reward : rewards) {
    // Tests only the class of the reward itself: one of another class that hands out resources on
    // its own is still applied.
    if (!reward || (applyNonResourceRewardsOnly && dynamic_cast<ResourceReward*>(reward.get()))) continue;
    // Gathers what the player really got, which can differ from `rewards`: a refused reward adds
    // nothing, and one reward may add several.
    Entries::Append(applied, reward->Apply(applicationCount, displayMessages, dooberOrigin));
  }
  return applied;
}

Rewards CombineRewards(const Rewards& rewards, bool sort) {
  Rewards result;
  OrderedMap<std::string, std::shared_ptr<IReward>> byKey;
  for (const auto& reward : rewards) {
    const auto* combinable = dynamic_cast<const ICombinableReward*>(reward.get());
    if (!combinable) {
      // Without a key to merge by, it passes through as it is, ahead of the merged ones. A null
      // reward lands here too.
      result.push_back(reward);
      continue;
    }
    // The first reward of a key serves as the running sum, and later ones are merged into it:
    // Premium 5, 7 and 1 end as one reward of 13.
    const auto [sum, isFirst] = byKey.try_emplace(combinable->GetCombinableKey(), reward);
    if (isFirst) continue;
    if (auto combined = combinable->TryCombine(*sum->second))
      sum->second = std::move(combined);
    else
      Log::Warning("Failed to combine rewards even though keys were identical.");
  }
  Entries::Append(result, Entries::Values(byKey));
  if (sort) SortRewards(result);
  return result;
}

Rewards CombineRewardSetsRewards(const std::vector<std::string>& rewardSetNames, bool sort) {
  Rewards rewards;
  for (const std::string& name : rewardSetNames)
    if (const auto set = GetRewardSetConfig(name)) Entries::Append(rewards, set->rewards);
  return CombineRewards(rewards, sort);
}

void SortRewards(Rewards& rewards) {
  // Rewards of different classes have no order, and a sort would stumble over them: each class is sorted by
  // itself, within the places that it holds.
  std::map<std::type_index, std::vector<size_t>> placesByClass;
  // Null rewards are not entered, so they keep their places.
  for (size_t place = 0; place < rewards.size(); ++place)
    if (const IReward* reward = rewards[place].get()) placesByClass[typeid(*reward)].push_back(place);

  for (const auto& [type, places] : placesByClass) {
    Rewards alike;
    for (const size_t place : places) alike.push_back(rewards[place]);
    StableSort(alike, [](const auto& first, const auto& second) { return first->CompareTo(*second) < 0; });
    // Refills the places of this class in sorted order: resource rewards of 5 and 9 at places 0
    // and 2 change places, while an item at place 1 stays.
    for (size_t i = 0; i < places.size(); ++i) rewards[places[i]] = alike[i];
  }
}

bool WithinRewardLimits(const Rewards& rewards) {
  // Asks each limited reward by itself about one application; a list without limited rewards
  // passes.
  return std::ranges::all_of(GetRewards<ILimitedReward>(rewards),
                             [](const auto& reward) { return reward->IsWithinLimit(1); });
}

int GetRewardLimits(const Rewards& rewards) {
  // Stays UNLIMITED when no reward has a limit; otherwise the lowest limit counts.
  int limit = Amounts::UNLIMITED;
  for (const auto& reward : GetRewards<ILimitedReward>(rewards)) limit = std::min(limit, reward->GetLimit());
  return limit;
}

int CountApplicationsThatFit(const Rewards& rewards, int wanted) {
  // Merged first, because rewards of one resource share its room: with room for 12, Premium 3 and
  // 2 become 5 and fit 2 times, while one by one they would seem to fit 4 times. Each reward then
  // narrows `wanted` for the next.
  for (const auto& reward : GetRewards<ILimitedReward>(CombineRewards(rewards)))
    wanted = reward->CountApplicationsThatFit(wanted);
  return wanted;
}

Amounts::ByName GetResourceRewardAmounts(const Rewards& rewards) {
  Amounts::ByName amounts;
  for (const auto& reward : GetRewards<ResourceReward>(rewards)) {
    // Rewards that take away are left out, so the sums hold gains only and are not lowered by
    // costs.
    if (reward->resourceName.empty() || reward->amount < 1) continue;
    int& sum = amounts[reward->resourceName];
    sum = Amounts::Sum(sum, reward->amount);
  }
  return amounts;
}

std::shared_ptr<ItemReward> GetItemReward(const Rewards& rewards, const std::string& itemName) {
  return itemName.empty() ? nullptr : Entries::Named(GetRewards<ItemReward>(rewards), itemName);
}

// Gives a single reward even when several name the resource; GetResourceRewardAmounts adds them
// up.
std::shared_ptr<ResourceReward> GetResourceReward(const Rewards& rewards, const std::string& resourceName) {
  if (resourceName.empty()) return nullptr;
  return Entries::FirstOf<ResourceReward>(
      rewards, [&](const ResourceReward& reward) { return reward.resourceName == resourceName; });
}

std::string LocalizeRewards(const Rewards& rewards) {
  return Reporting::JoinDescriptions(rewards);
}

std::string SummarizeRewards(const Rewards& rewards, bool combine) {
  // Combined, Premium 5 and 7 are reported as one "+12 Premium" instead of as two rewards.
  return Reporting::JoinSummaries(combine ? CombineRewards(rewards) : rewards);
}

Quorvane::ResourceAnalyticsEntries GetResourceAnalyticsEntries(const Rewards& rewards, bool combine) {
  return Reporting::CollectEntries(combine ? CombineRewards(rewards) : rewards);
}

ValueList PackResourceAnalyticsEntries(const Rewards& rewards, bool combine) {
  ValueList packed;
  for (const auto& entry : GetResourceAnalyticsEntries(rewards, combine))
    packed.push_back(entry.ToDictionary());
  return packed;
}

}  // namespace RewardHelper
