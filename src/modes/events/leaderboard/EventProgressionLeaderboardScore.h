#pragma once

#include <memory>

#include "save/leaderboards/BaseLeaderboardScore.h"

class UserEventScheduleConfig;

/// For a race: of two players at one level, the one who got there first leads. It unpacks to the level and
/// the seconds from the event's start to the post.
class EventProgressionLeaderboardScore : public BaseLeaderboardScore {
 public:
  static constexpr int TIME_BUFFER = 2'592'000;  ///< thirty days: after those, time no longer counts
  static constexpr int PRIMARY_SCORE_BUFF = 10'000'000;

  std::shared_ptr<UserEventScheduleConfig> scheduleConfig;  ///< needed for packing

  void Encrypt() override;
  void Decrypt() override;

  BOOST_DESCRIBE_CLASS(EventProgressionLeaderboardScore, (BaseLeaderboardScore), (), (), ())
};
