/*
 * Adds to the stone statistic when a stone takes effect.
 */
#include "modes/campaign/mechanics/ObstaclePuzzleSlotMechanic.h"

#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(ObstaclePuzzleSlotMechanic)

void ObstaclePuzzleSlotMechanic::TakeEffect(IPuzzleSlotMechanicApplicator&, ILevelScreen&) const {
  // The point gate overrides this without calling it, so gates do not count as stones.
  StatisticManager::instance().IncrementStatistic(StatisticName::COLLECT_STONES);
}
