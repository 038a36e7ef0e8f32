#pragma once

#include <memory>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "foundation/managers/BaseModel.h"

/// What the player has reached on one day. Levels count from 1.
class DailyChallengeDayModel : public BaseModel {
 public:
  int progress = 0;     ///< levels won since the day began, or was replayed
  int maxProgress = 0;  ///< outlasts a replay: the levels up to it have paid their rewards
  std::vector<int> scores;

  int GetScore(int level) const;
  void SetScore(int level, int score);
  int GetTotalScore() const;  ///< of the levels up to `progress`

  BOOST_DESCRIBE_CLASS(DailyChallengeDayModel, (BaseModel), (progress, maxProgress, scores), (), ())
};

class DailyChallengeMonthModel : public BaseModel {
 public:
  OrderedMap<int, std::shared_ptr<DailyChallengeDayModel>> days;  ///< by the day of the month

  BOOST_DESCRIBE_CLASS(DailyChallengeMonthModel, (BaseModel), (days), (), ())
};
