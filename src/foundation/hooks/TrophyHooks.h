#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

class IObjective;

namespace FeatureHooks {

/// A trophy that the player is working on, as its record in the save and TrophyManager's answers give it.
struct ActiveTrophy {
  int achievedTier = 0, claimedTier = 0;
  bool isReadyForClaim = false, isClaimed = false;
  int maxTier = 0;
  std::shared_ptr<IObjective> activeTierObjective;
};
inline std::function<std::vector<ActiveTrophy>(const std::string& category)> getActiveTrophiesInCategory =
    [](const std::string&) { return std::vector<ActiveTrophy>(); };

}  // namespace FeatureHooks
