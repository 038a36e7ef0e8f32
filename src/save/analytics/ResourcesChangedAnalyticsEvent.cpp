/*
 * Gathers the rewards and costs of one change and packs them into the row as a list of entries and
 * a line of text. Null pointers are dropped as they are added, so the helpers are handed only real
 * ones. Add everything before PackData runs, since it packs the lists as they stand then.
 */
#include "save/analytics/ResourcesChangedAnalyticsEvent.h"

#include "economy/costs/CostHelper.h"
#include "economy/rewards/RewardHelper.h"

namespace Quorvane {

void ResourcesChangedAnalyticsEvent::AddCost(std::shared_ptr<ICost> cost) {
  if (cost) m_costs.push_back(std::move(cost));
}

void ResourcesChangedAnalyticsEvent::AddCosts(const Costs& costs) {
  for (const auto& cost : costs) AddCost(cost);
}

void ResourcesChangedAnalyticsEvent::AddReward(std::shared_ptr<IReward> reward) {
  if (reward) m_rewards.push_back(std::move(reward));
}

void ResourcesChangedAnalyticsEvent::AddRewards(const Rewards& rewards) {
  for (const auto& reward : rewards) AddReward(reward);
}

void ResourcesChangedAnalyticsEvent::PackData() {
  AddData("resources_change", PackResourcesChange(combineRewards));
  AddData("resources_summary", AsField(PackResourcesSummary()));
}

ResourceAnalyticsEntries ResourcesChangedAnalyticsEvent::GetAllEntries(bool combine) const {
  auto entries = RewardHelper::GetResourceAnalyticsEntries(m_rewards, combine);
  for (auto& entry : CostHelper::GetResourceAnalyticsEntries(m_costs)) entries.push_back(std::move(entry));
  return entries;
}

Value ResourcesChangedAnalyticsEvent::PackResourcesChange(bool combine) const {
  return PackEntries(GetAllEntries(combine));
}

std::string ResourcesChangedAnalyticsEvent::PackResourcesSummary() const {
  if (!summary.empty()) return summary;
  const std::string got = RewardHelper::SummarizeRewards(m_rewards, true);
  const std::string paid = CostHelper::SummarizeCosts(m_costs);
  // The comma needs text on both sides: "5 gold" with nothing paid gives "5 gold", and two empty
  // halves give an empty string.
  return got.empty() || paid.empty() ? got + paid : got + ", " + paid;
}

}  // namespace Quorvane
