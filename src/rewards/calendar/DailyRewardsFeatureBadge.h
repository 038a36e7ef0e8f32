#pragma once

#include "ui/features/BaseFeatureBadge.h"

/// 1 while the calendar has a reward to claim.
class DailyRewardsFeatureBadge : public BaseFeatureBadge {
 public:
  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(DailyRewardsFeatureBadge, (BaseFeatureBadge), (), (), ())

 private:
  Routine RefreshBadgeCount() override;
  void OnClaimed(int day) { ForceRefreshOnNextUpdate(); }
};
