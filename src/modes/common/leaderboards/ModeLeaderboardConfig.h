#pragma once

#include <climits>
#include <memory>
#include <string>
#include <vector>

#include "economy/rewards/IReward.h"
#include "foundation/config/IPrerequisite.h"

/// What the leaderboard documents of all modes have.
struct ModeLeaderboardConfig {
  virtual ~ModeLeaderboardConfig() = default;

  Prerequisites prereqs;
  int globalMaxResults = 0;        ///< rows of the top page
  int aroundPlayerMaxResults = 0;  ///< rows around the player

  BOOST_DESCRIBE_CLASS(ModeLeaderboardConfig, (), (prereqs, globalMaxResults, aroundPlayerMaxResults), (), ())
};

/// What a range of final positions earns. Positions count from 1, and both ends belong to the range.
struct LeaderboardTierConfig {
  int minPosition = 0;
  int maxPosition = INT_MAX;
  std::shared_ptr<IReward> reward;

  /// An InboxReward around the reward; nothing, with a warning, for a tier without one.
  Rewards GetRewardsForInbox(std::vector<std::string> tags, std::string letterName) const;

  BOOST_DESCRIBE_CLASS(LeaderboardTierConfig, (), (minPosition, maxPosition, reward), (), ())
};

using LeaderboardTiers = std::vector<std::shared_ptr<LeaderboardTierConfig>>;

/// For a mode with an all-time board, and a periodic one whose final positions are rewarded.
struct PeriodicLeaderboardConfig : ModeLeaderboardConfig {
  std::string allTimeLeaderboardName;
  int periodicLeaderboardRefreshInterval = 0;  ///< seconds between two reads of the player's position

  virtual const LeaderboardTiers& GetTiers() const = 0;
  int GetTier(int position) const;  ///< the first that holds it, counted from 1; 0 for none
  std::shared_ptr<LeaderboardTierConfig> GetTierConfig(int tier) const;
  int GetMaxTier() const { return int(GetTiers().size()); }

  BOOST_DESCRIBE_CLASS(PeriodicLeaderboardConfig, (ModeLeaderboardConfig),
                       (allTimeLeaderboardName, periodicLeaderboardRefreshInterval), (), ())
};
