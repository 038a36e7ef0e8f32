#pragma once

#include <memory>
#include <vector>

#include "economy/conditions/ConditionalConfig.h"
#include "economy/costs/AmountCostConfig.h"
#include "economy/rewards/IReward.h"
#include "engine/core/DateTime.h"
#include "plate/level/BaseLevelConfig.h"

class AlphaPlateConfig;

/// One level of every day. Its plate is drawn when it is played; it has no objectives.
class DailyChallengeLevelConfig : public BaseLevelConfig {
 public:
  int plateSize = 0;
  int minWordLength = 0;
  float pointsPercentage = 0;  ///< 0 to 1: the share of the best possible score that wins it
  Rewards rewards;             ///< for the first win of the day

  /// That share of the points of the plate's best words, one for each move, rounded down to tens.
  int CalculateRequiredScore(const AlphaPlateConfig* plateConfig) const;

  BOOST_DESCRIBE_CLASS(DailyChallengeLevelConfig, (BaseLevelConfig),
                       (plateSize, minWordLength, pointsPercentage, rewards), (), ())
};

struct DailyChallengesConfig : ConditionalConfig {
  TimeSpan localNotificationTime;      ///< of the reminder, on the studio's clock
  int minimumWordCountMultiplier = 1;  ///< the words that a plate has to offer for each move
  /// The first move that a win leaves over is worth the base, and each further one that much more.
  int basePointsPerExtraMove = 0, additionalPointsPerExtraMove = 0;
  std::vector<std::shared_ptr<DailyChallengeLevelConfig>> levels;
  std::shared_ptr<AmountCostConfig> moveAmountCost;  ///< offered when the moves run out; none for no offer
  std::shared_ptr<ICost> replayCost;                 ///< none when a day can't be replayed

  std::shared_ptr<DailyChallengeLevelConfig> GetLevelConfig(int level) const;  ///< counted from 1

  BOOST_DESCRIBE_CLASS(DailyChallengesConfig, (ConditionalConfig),
                       (localNotificationTime, minimumWordCountMultiplier, basePointsPerExtraMove,
                        additionalPointsPerExtraMove, levels, moveAmountCost, replayCost),
                       (), ())
};
