#pragma once

#include <functional>
#include <memory>
#include <optional>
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

/// 0 for a trophy that is not active; none for one that does not exist.
inline std::function<std::optional<int>(const std::string& trophyName)> getClaimedTrophyTier = [](auto&&...) {
  return std::nullopt;
};
/// Queues no save. False unless the trophy is active.
inline std::function<bool(const std::string& trophyName, int tier)> setClaimedTrophyTier = [](auto&&...) {
  return false;
};
/// Of the active ones, those that are claimed in all their tiers; none when the save has no such category.
inline std::function<std::optional<int>(const std::string& category)> countClaimedTrophies = [](auto&&...) {
  return std::nullopt;
};

}  // namespace FeatureHooks
