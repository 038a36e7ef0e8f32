#pragma once

#include <algorithm>

#include "crossword/level/CrossLevelModel.h"
#include "economy/rewards/IReward.h"

/// A run in a rage event, with the crossword that is being played. Each new level and each reset puts another
/// object into the save, so fetch it from UserEventRageModeHelper whenever it is needed.
class UserEventRageModeLevelModel : public CrossLevelModel {
 public:
  int milestoneLevel = 0;  ///< the highest whose rewards were granted
  int checkpointLevel = 1;
  int maxLevelReached = 0;
  int currentLevel = 1;
  int totalLevelCompleted = 0;
  int mechanicsCount = 0;           ///< meter cells collected: the event's score
  float accumulatedMeterValue = 0;  ///< never below 0; it may overshoot its maximum,
  float maxMeterValue = 0;          ///< which was this at the last visit; 0 in older saves
  Rewards milestoneRewards;         ///< paid with the win, while the player has not seen them

  std::string GetNotificationHintWord() const override { return ""; }

  int GetCheckpointLevel() const { return checkpointLevel; }
  void UpdateCheckpointLevel() { checkpointLevel = currentLevel; }
  void UpdateMilestoneLevel() { milestoneLevel = currentLevel; }
  bool HasCheckpoint() const { return checkpointLevel > 1; }
  bool CanDisplayCheckpoint() const;  ///< only before the level has been started

  void SetCurrentLevel(int level) { currentLevel = std::max(1, level); }
  int ModifyAndGetCurrentLevel(int delta);
  void SetCollectedMechanicCount(int count) { mechanicsCount = std::max(0, count); }
  void ModifyCollectedMechanicCount(int delta);
  void ModifyMeter(float delta);

  BOOST_DESCRIBE_CLASS(UserEventRageModeLevelModel, (CrossLevelModel),
                       (milestoneLevel, checkpointLevel, maxLevelReached, currentLevel, totalLevelCompleted,
                        mechanicsCount, accumulatedMeterValue, maxMeterValue, milestoneRewards),
                       (), ())
};
