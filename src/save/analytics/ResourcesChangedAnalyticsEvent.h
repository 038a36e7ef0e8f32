#pragma once

#include "economy/costs/ICost.h"
#include "economy/rewards/IReward.h"
#include "save/analytics/AnalyticsEvent.h"

namespace Quorvane {

/// A row that reports what the player got and paid.
class ResourcesChangedAnalyticsEvent : public AnalyticsEvent {
 public:
  bool combineRewards = true;  ///< whether like rewards are listed as one
  std::string summary;         ///< made from the rewards and costs when it is empty

  using AnalyticsEvent::AnalyticsEvent;

  void AddCost(std::shared_ptr<ICost> cost);
  void AddCosts(const Costs& costs);
  void AddReward(std::shared_ptr<IReward> reward);
  void AddRewards(const Rewards& rewards);

  void PackData() override;
  /// The rewards', then the costs'.
  ResourceAnalyticsEntries GetAllEntries(bool combineRewards = true) const;
  Value PackResourcesChange(bool combineRewards = true) const;
  std::string PackResourcesSummary() const;

 private:
  Costs m_costs;
  Rewards m_rewards;
};

}  // namespace Quorvane
