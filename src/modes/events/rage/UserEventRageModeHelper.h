#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "economy/rewards/IReward.h"
#include "modes/events/rage/UserEventRageModeLevelModel.h"
#include "modes/events/rage/UserEventRageTemplateConfig.h"

class UserEventScheduleConfig;
struct RewardSetConfig;

/// The rules of a rage event applied to the player's run in it. Whatever lacks its schedule, template or run
/// gives 0, false or none. Nothing here queues a save.
namespace UserEventRageModeHelper {

using Schedule = std::shared_ptr<UserEventScheduleConfig>;
using Run = std::shared_ptr<UserEventRageModeLevelModel>;

std::shared_ptr<UserEventRageTemplateConfig> GetTemplateConfig(const std::string& eventScheduleName);
Run GetLevelModel(const std::string& eventScheduleName, bool createIfEmpty);
Run GetRun(const Schedule& schedule);  ///< never creates one

/// The event's rules and the player's progress in it. Never null: what is missing reads as 0 and none.
std::shared_ptr<const UserEventRageTemplateConfig> RulesOf(const Schedule& schedule);
std::shared_ptr<const UserEventRageModeLevelModel> ProgressIn(const Schedule& schedule);

// --- the meter
bool IsMeterFull(const Schedule& schedule);
/// At each visit, as the event's rules may have changed since the last one, and for each new run.
void FollowMaxMeterValue(const Schedule& schedule);
float ModifyAndGetMeterLevel(const Schedule& schedule, float delta);
inline float GetMaxMeterValue(const Schedule& schedule) {
  return RulesOf(schedule)->meterValue;
}
inline float GetMeterPenalty(const Schedule& schedule, int level) {
  return RulesOf(schedule)->GetLevelPenalty(level);
}
inline float GetMeterMechanicAmount(const Schedule& schedule, int level) {
  return RulesOf(schedule)->GetLevelMeterMechanicAmount(level);
}
inline float GetLevelMeterMechanicPlacementProbability(const Schedule& schedule, int level) {
  return RulesOf(schedule)->GetLevelMeterMechanicPlacementProbability(level);
}
inline std::vector<std::shared_ptr<AmountCostConfig>> GetExtendedCostConfigs(const Schedule& schedule) {
  return RulesOf(schedule)->extendAmountCosts;
}

// --- levels
inline int GetCurrentLevel(const Schedule& schedule) {
  return ProgressIn(schedule)->currentLevel;
}
inline int GetMaxLevelReached(const Schedule& schedule) {
  return ProgressIn(schedule)->maxLevelReached;
}
bool HasWonALevel(const Schedule& schedule);  ///< in this run or one that was lost
inline float GetLevelDifficulty(const Schedule& schedule, int level) {
  return RulesOf(schedule)->GetLevelDifficulty(level);
}
/// Moves on by `delta` levels, to an empty crossword and with the meter as it is. The callback hears of a
/// level that is the run's highest.
void ModifyEventModelLevel(const Schedule& schedule,
                           const std::function<void(const Schedule&)>& onEventModelMaxLevelUpdated,
                           int delta);
/// Stores a new model that takes over the given run's achievements; without a run, one at level 1.
Run ResetModelToLevel(const std::string& eventScheduleName, const Run& currentEventRageLevelModel,
                      int newLevel, bool resetMeter);

// --- checkpoints
inline int GetCheckpointInterval(const Schedule& schedule) {
  return RulesOf(schedule)->checkPointLevelInterval;
}
inline std::shared_ptr<ICost> GetCheckpointCost(const Schedule& schedule) {
  return RulesOf(schedule)->checkpointCost;
}
bool IsCheckpointLevel(const Schedule& schedule, int level);  ///< one that the player does not hold yet
void ResetModelToLastCheckpoint(const Schedule& schedule);    ///< with an empty meter

// --- milestones
inline int GetMilestoneLevelReached(const Schedule& schedule) {
  return ProgressIn(schedule)->milestoneLevel;
}
inline int GetNextMilestoneLevel(const Schedule& schedule) {  ///< above the run's highest level
  return RulesOf(schedule)->GetNextMilestoneLevel(GetMaxLevelReached(schedule));
}
inline std::string GetMilestoneRewardSetName(const Schedule& schedule, int level) {
  return RulesOf(schedule)->GetMilestoneRewardSetName(level);
}
bool HasMilestoneGranted(const Schedule& schedule, int level);
/// None once it has been granted.
std::shared_ptr<RewardSetConfig> GetMilestoneRewardSetConfig(const Schedule& schedule, int level);
std::map<int, Rewards> GetEventMilestoneRewards(const Schedule& schedule);

}  // namespace UserEventRageModeHelper
