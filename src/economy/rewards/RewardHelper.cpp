#include "economy/rewards/RewardHelper.h"

#include "economy/Reporting.h"
#include "economy/resources/ResourceReward.h"
#include "engine/core/Log.h"

namespace RewardHelper {

Rewards CombineRewards(const Rewards& rewards, bool sort) {
  Rewards result;
  OrderedMap<std::string, std::shared_ptr<IReward>> byKey;
  for (const auto& reward : rewards) {
    const auto* combinable = dynamic_cast<const ICombinableReward*>(reward.get());
    if (!combinable) {
      result.push_back(reward);
      continue;
    }
    const auto [sum, isFirst] = byKey.try_emplace(combinable->GetCombinableKey(), reward);
    if (isFirst) continue;
    if (auto combined = combinable->TryCombine(*sum->second))
      sum->second = std::move(combined);
    else
      Log::Warning("Failed to combine rewards even though keys were identical.");
  }
  for (const auto& [key, reward] : byKey) result.push_back(reward);
  return result;
}

OrderedMap<std::string, int> GetResourceRewardAmounts(const Rewards& rewards) {
  OrderedMap<std::string, int> amounts;
  for (const auto& reward : rewards) {
    const auto* resource = dynamic_cast<const ResourceReward*>(reward.get());
    if (resource && !resource->resourceName.empty() && resource->amount > 0)
      amounts[resource->resourceName] += resource->amount;
  }
  return amounts;
}

std::string SummarizeRewards(const Rewards& rewards, bool combine) {
  return Reporting::JoinSummaries(combine ? CombineRewards(rewards) : rewards);
}

Quorvane::ResourceAnalyticsEntries GetResourceAnalyticsEntries(const Rewards& rewards, bool combine) {
  return Reporting::CollectEntries(combine ? CombineRewards(rewards) : rewards);
}

}  // namespace RewardHelper
