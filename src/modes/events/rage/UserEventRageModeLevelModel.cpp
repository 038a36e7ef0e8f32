/*
 * Changes a run's level, cell count and meter, and tells whether its current level is still
 * untouched.
 */
#include "modes/events/rage/UserEventRageModeLevelModel.h"

#include "economy/Amounts.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(UserEventRageModeLevelModel)

bool UserEventRageModeLevelModel::CanDisplayCheckpoint() const {
  return (!spelledWords || spelledWords->empty()) && hintsUsed == 0;
}

int UserEventRageModeLevelModel::ModifyAndGetCurrentLevel(int delta) {
  if (delta == 0) return currentLevel;
  currentLevel = Amounts::Sum(currentLevel, delta);
  maxLevelReached = std::max(maxLevelReached, currentLevel);
  // Only steps forward count as completed: from level 5, a delta of -2 gives level 3 and leaves
  // the completed count and the highest level alone.
  if (delta > 0) totalLevelCompleted = Amounts::Sum(totalLevelCompleted, delta);
  playStart = timeSpentInMode = 0;
  return currentLevel;
}

void UserEventRageModeLevelModel::ModifyCollectedMechanicCount(int delta) {
  // Goes through the setter, which turns a negative sum into 0.
  SetCollectedMechanicCount(Amounts::Sum(mechanicsCount, delta));
}

void UserEventRageModeLevelModel::ModifyMeter(float delta) {
  // Bounded below only; IsMeterFull therefore compares with >=.
  accumulatedMeterValue = std::max(0.f, accumulatedMeterValue + delta);
}
