#pragma once

#include <map>
#include <memory>

#include "modes/events/BaseUserEventTemplateConfig.h"

class AmountCostConfig;
class ICost;
class LinearInterpolation;
class StepInterpolation;

/// The cells that change the meter when they are spelled over. Both curves run over the level.
struct UserEventBoardMechanicConfig {
  std::shared_ptr<StepInterpolation> amounts;                 ///< below 0 drains the meter
  std::shared_ptr<StepInterpolation> placementProbabilities;  ///< that a word carries one

  BOOST_DESCRIBE_CLASS(UserEventBoardMechanicConfig, (), (amounts, placementProbabilities), (), ())
};

/// The rules of a rage event: an endless run of crosswords, in which every word that does not fill the grid
/// fills a meter instead.
class UserEventRageTemplateConfig : public BaseUserEventTemplateConfig {
 public:
  UserEventRageTemplateConfig();

  std::vector<std::shared_ptr<AmountCostConfig>> extendAmountCosts;  ///< for a full meter; amounts below 0
  std::map<int, std::string> milestoneRewardSetNames;                ///< by level
  float meterValue = 0;                                              ///< at which the meter is full
  std::shared_ptr<LinearInterpolation> difficulty;
  std::shared_ptr<StepInterpolation> penalties;
  int checkPointLevelInterval = 0;  ///< below 1 there are none
  std::shared_ptr<ICost> checkpointCost;
  std::shared_ptr<UserEventBoardMechanicConfig> mechanic;
  bool noPenaltyForDuplicatedWords = false;

  std::string eventType() const override { return "Rage"; }
  std::string GetLevelScreenType() const override { return "EventCrossLevelScreen"; }
  std::vector<std::string> GetTutorialsNames() const override {
    return {"RageEvent", "RageEvent_Checkpoint"};
  }

  // 0 where the curve is missing, or too short to have a value.
  float GetLevelPenalty(int level) const;
  float GetLevelDifficulty(int level) const;
  float GetLevelMeterMechanicPlacementProbability(int level) const;
  float GetLevelMeterMechanicAmount(int level) const;

  std::string GetMilestoneRewardSetName(int level) const;  ///< empty unless it is a milestone
  int GetNextMilestoneLevel(int level) const;              ///< the first above it, or 0
  /// By the interval alone, and without one every level.
  bool IsCheckpointLevel(int level) const {
    return checkPointLevelInterval < 1 || level % checkPointLevelInterval == 0;
  }

  BOOST_DESCRIBE_CLASS(UserEventRageTemplateConfig, (BaseUserEventTemplateConfig),
                       (extendAmountCosts, milestoneRewardSetNames, meterValue, difficulty, penalties,
                        checkPointLevelInterval, checkpointCost, mechanic, noPenaltyForDuplicatedWords),
                       (), ())
};
