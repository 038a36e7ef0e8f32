#pragma once

#include "ui/features/BaseFeatureBadge.h"

/// Shows a 1 while the goal of extra words can be claimed.
class CrossExtraWordFeatureBadge : public BaseFeatureBadge {
 public:
  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(CrossExtraWordFeatureBadge, (BaseFeatureBadge), (), (), ())

 protected:
  Routine RefreshBadgeCount() override;

 private:
  void OnRefreshEvent() { ForceRefreshOnNextUpdate(); }
};
