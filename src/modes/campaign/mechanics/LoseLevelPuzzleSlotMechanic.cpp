/*
 * Has the screen lose the level when the balloon takes effect, and counts the balloon.
 */
#include "modes/campaign/mechanics/LoseLevelPuzzleSlotMechanic.h"

#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Describe.h"
#include "plate/level/ILevelScreen.h"

REGISTER_TYPE(LoseLevelPuzzleSlotMechanic)

void LoseLevelPuzzleSlotMechanic::TakeEffect(IPuzzleSlotMechanicApplicator&, ILevelScreen& screen) const {
  screen.ForceLose(/*forceResolve=*/false);
  // Counted without asking whether the loss went through.
  StatisticManager::instance().IncrementStatistic(StatisticName::COLLECT_BAD_BALLOONS);
}
