#pragma once

#include <string>

#include "foundation/managers/BaseModel.h"

/// What the player's finished runs of one period have come to.
class BlitzPeriodModel : public BaseModel {
 public:
  int highLevel = 0;
  int totalScore = 0;
  std::string leaderboardName;           ///< the periodic board that its scores went to, if any
  std::string leaderboardRewardGranted;  ///< empty until it is settled, then like "Tier:2,Position:17"

  bool HasLeaderboardRewardToGrant() const {
    return !leaderboardName.empty() && leaderboardRewardGranted.empty();
  }
  void MarkLeaderboardRewardAsGranted(int tier, int position);  ///< the caller saves

  BOOST_DESCRIBE_CLASS(BlitzPeriodModel, (BaseModel),
                       (highLevel, totalScore, leaderboardName, leaderboardRewardGranted), (), ())
};
