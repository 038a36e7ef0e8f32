#pragma once

#include "ui/features/BaseFeatureBadge.h"

/// How many timed runs the player can pay for.
class TimedCrossFeatureBadge : public BaseFeatureBadge {
 public:
  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(TimedCrossFeatureBadge, (BaseFeatureBadge), (), (), ())

 protected:
  Routine RefreshBadgeCount() override;

 private:
  void OnResourceAmountModified(const std::string& resourceName, int delta);
};
