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

// --- the meter
float GetMaxMeterValue(const Schedule& schedule);
bool IsMeterFull(const Schedule& schedule);
float ModifyAndGetMeterLevel(const Schedule& schedule, float delta);
float GetMeterPenalty(const Schedule& schedule, int level);
float GetMeterMechanicAmount(const Schedule& schedule, int level);
float GetLevelMeterMechanicPlacementProbability(const Schedule& schedule, int level);
std::vector<std::shared_ptr<AmountCostConfig>> GetExtendedCostConfigs(const Schedule& schedule);

// --- levels
int GetCurrentLevel(const Schedule& schedule);
int GetMaxLevelReached(const Schedule& schedule);
bool HasWonALevel(const Schedule& schedule);
float GetLevelDifficulty(const Schedule& schedule, int level);
/// Moves on by `delta` levels, to an empty crossword and with the meter as it is. The callback hears of a
/// level that is the run's highest.
void ModifyEventModelLevel(const Schedule& schedule,
                           const std::function<void(const Schedule&)>& onEventModelMaxLevelUpdated,
                           int delta);
/// Stores a new model that takes over the given run's achievements; without a run, one at level 1.
Run ResetModelToLevel(const std::string& eventScheduleName, const Run& currentEventRageLevelModel,
                      int newLevel, bool resetMeter);

// --- checkpoints
int GetCheckpointInterval(const Schedule& schedule);
std::shared_ptr<ICost> GetCheckpointCost(const Schedule& schedule);
bool IsCheckpointLevel(const Schedule& schedule, int level);  ///< one that the player does not hold yet
void ResetModelToLastCheckpoint(const Schedule& schedule);    ///< with an empty meter

// --- milestones
int GetMilestoneLevelReached(const Schedule& schedule);
bool HasMilestoneGranted(const Schedule& schedule, int level);
int GetNextMilestoneLevel(const Schedule& schedule);  ///< above the run's highest level
std::string GetMilestoneRewardSetName(const Schedule& schedule, int level);
/// None once it has been granted.
std::shared_ptr<RewardSetConfig> GetMilestoneRewardSetConfig(const Schedule& schedule, int level);
std::map<int, Rewards> GetEventMilestoneRewards(const Schedule& schedule);

}  // namespace UserEventRageModeHelper
