/*
 * Declares a condition that holds a limited reward and checks its limit for a given number of
 * applications.
 */
#pragma once

#include <memory>

#include "economy/conditions/BaseValidatablePrerequisite.h"

// The shared_ptr member needs no more than this forward declaration.
class ILimitedReward;

/// Whether the player has room for a reward.
class RewardLimitPrerequisite : public BaseValidatablePrerequisite {
 public:
  std::shared_ptr<ILimitedReward> limitedReward;
  // False turns the condition round: it then holds when the limit is exceeded.
  bool withinLimit = true;
  int applicationCount = 1;

  BOOST_DESCRIBE_CLASS(RewardLimitPrerequisite, (BaseValidatablePrerequisite),
                       (limitedReward, withinLimit, applicationCount), (), ())

 private:
  bool IsComplete() const override { return Require(bool(limitedReward), "limitedReward"); }
  bool Holds() const override;
  bool Force(bool passes) override;
};
