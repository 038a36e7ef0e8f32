#pragma once

#include <memory>
#include <string>
#include <vector>

#include "save/analytics/AnalyticsEvent.h"
#include "save/analytics/ResourceAnalyticsEntry.h"

class ICost;
class IReward;

namespace Quorvane {

/// A row that reports what the player got and paid.
class ResourcesChangedAnalyticsEvent : public AnalyticsEvent {
 public:
  using Costs = std::vector<std::shared_ptr<ICost>>;
  using Rewards = std::vector<std::shared_ptr<IReward>>;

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
