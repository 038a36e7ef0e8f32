#include "modes/campaign/mechanics/LoseLevelPuzzleSlotMechanic.h"

#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Describe.h"
#include "plate/level/ILevelScreen.h"

REGISTER_TYPE(LoseLevelPuzzleSlotMechanic)

void LoseLevelPuzzleSlotMechanic::TakeEffect(IPuzzleSlotMechanicApplicator& applicator,
                                             ILevelScreen& screen) const {
  screen.ForceLose(/*forceResolve=*/false);
  LeaveSlot(applicator);
  StatisticManager::instance().IncrementStatistic(StatisticName::COLLECT_BAD_BALLOONS);
}
