/*
 * Asks the reward whether it is within its limit, and forces the answer through the reward itself.
 */
#include "economy/conditions/holdings/RewardLimitPrerequisite.h"

#include "economy/conditions/IValidatable.h"
#include "economy/rewards/IReward.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(RewardLimitPrerequisite)

bool RewardLimitPrerequisite::Holds() const {
  return limitedReward->IsWithinLimit(applicationCount) == withinLimit;
}

bool RewardLimitPrerequisite::Force(bool passes) {
  // Only a reward that is also IValidatable can be forced; for others the cast gives null.
  auto* reward = dynamic_cast<IValidatable*>(limitedReward.get());
  return reward && (passes == withinLimit ? reward->TryValidate() : reward->TryInvalidate());
}
