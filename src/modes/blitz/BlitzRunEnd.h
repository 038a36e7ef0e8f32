#pragma once

#include <cstdint>

#include "economy/rewards/IReward.h"

class BlitzConfig;

/// A run whose clock is empty. There is no losing: the level on which it ran out counts as reached. One that
/// goes on with bought time ends again, with the points that came since.
struct BlitzRunEnd {
  int64_t periodStartTime = 0;  ///< of the period in which it began
  int level = 0, score = 0;

  /// Pays the milestones that no earlier run of the period has reached, so it comes before Record. Gives what
  /// the player got.
  Rewards GrantMilestones(const BlitzConfig& config) const;
  /// Adds it to the period's record, posts that to both boards and saves at once.
  void Record() const;
};
