#pragma once

#include "economy/rewards/IReward.h"

/// Lets the player see rewards go to where they are counted. What has no counter on the screen stays.
namespace RewardFlights {

/// For those that were applied without an origin.
void Launch(const Rewards& rewards, SceneObject& origin);
/// For one that was applied with an origin: of all rewards, only gems don't fly by themselves.
void LaunchIfGems(const std::shared_ptr<IReward>& reward, SceneObject& origin);

}  // namespace RewardFlights
