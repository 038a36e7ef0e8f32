#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "economy/conditions/ConditionalConfig.h"
#include "economy/rewards/IReward.h"
#include "engine/core/DateTime.h"
#include "plate/level/BaseLevelConfig.h"

class AmountCostConfig;
class IScreenMechanic;
class LinearInterpolation;

/// The whole mode. A level is the number of a plate within one run, counted from 1.
class BlitzConfig : public BaseLevelConfig, public ConditionalConfig {
 public:
  using Curve = std::shared_ptr<LinearInterpolation>;  ///< over the level
  using ScreenMechanics = std::vector<std::shared_ptr<IScreenMechanic>>;

  std::vector<TimeSpan> periodTimes;  ///< where periods meet, in studio time from Sunday 00:00

  // Seconds.
  int startingTime = 0;
  int additionalTime = 0;  ///< for each finished plate
  int maxTime = 0;         ///< that the clock can hold
  std::vector<std::shared_ptr<AmountCostConfig>> extendAmountCosts;

  Curve maxAverageWordDifficultyInterpolation, minAverageWordDifficultyInterpolation;
  Curve maxWordCountInterpolation, minWordCountInterpolation;
  Curve minWordLengthInterpolation, plateSizeInterpolation;

  std::map<int, std::vector<std::string>> screenMechanicNames;  ///< for every plate from that level on
  std::map<int, Rewards> milestoneRewards;  ///< once a period, for ending a run there or above

  float GetMaxAverageWordDifficulty(int level) const;
  float GetMinAverageWordDifficulty(int level) const;
  int GetMaxWordCount(int level) const;
  int GetMinWordCount(int level) const;
  int GetMinWordLength(int level) const;
  int GetPlateSize(int level) const;
  const ScreenMechanics& GetScreenMechanics(int level) const;

  /// Of the milestones above the first level, up to and including the second.
  Rewards GetMilestoneRewardsBetween(int highLevel, int level) const;
  int GetNextMilestone(int level) const;  ///< 0 when there is none above it

  BOOST_DESCRIBE_CLASS(BlitzConfig, (BaseLevelConfig, ConditionalConfig),
                       (periodTimes, startingTime, additionalTime, maxTime, extendAmountCosts,
                        maxAverageWordDifficultyInterpolation, minAverageWordDifficultyInterpolation,
                        maxWordCountInterpolation, minWordCountInterpolation, minWordLengthInterpolation,
                        plateSizeInterpolation, screenMechanicNames, milestoneRewards),
                       (), ())

 private:
  ScreenMechanics FindScreenMechanics(int level) const;

  mutable std::map<int, ScreenMechanics> m_screenMechanics;  // by level
};
