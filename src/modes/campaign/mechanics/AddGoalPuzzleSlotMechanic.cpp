/*
 * Counts the goals that a slot gives and turns them into statistics and score. CalculateGoalDelta
 * is the single source for both, so the score and the COLLECT_GOALS statistic follow the same
 * multiplied number.
 */
#include "modes/campaign/mechanics/AddGoalPuzzleSlotMechanic.h"

#include <algorithm>

#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Describe.h"
#include "modes/campaign/mechanics/IPuzzleSlot.h"
#include "modes/campaign/mechanics/MultiplyGoalsPuzzleTileMechanic.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(AddGoalPuzzleSlotMechanic)

PuzzleSlotItemTriggerType AddGoalPuzzleSlotMechanic::GetPuzzleSlotItemTriggerType() const {
  // An item clears a slot without goals instead of setting it off.
  return goals < 1 ? PuzzleSlotItemTriggerType::Remove : PuzzleSlotItemTriggerType::Trigger;
}

int AddGoalPuzzleSlotMechanic::CalculateGoalDelta(const IPuzzleSlotMechanicApplicator& applicator) const {
  const auto tile = std::dynamic_pointer_cast<MultiplyGoalsPuzzleTileMechanic>(
      applicator.slot().GetAppliedSpellTileMechanic());
  // With goals 2, a multiplier of 3 gives 6, while 0 is raised to 1 and gives 2; a tile with
  // another mechanic, or none, also leaves 2.
  return tile ? goals * std::max(1, tile->multiplier) : goals;
}

int AddGoalPuzzleSlotMechanic::CalculateScoreDelta(const IPuzzleSlotMechanicApplicator& applicator) const {
  return MechanicManager::instance().GetScorePerGoal() * CalculateGoalDelta(applicator);
}

void AddGoalPuzzleSlotMechanic::TakeEffect(IPuzzleSlotMechanicApplicator& applicator, ILevelScreen&) const {
  StatisticManager::instance().ModifyStatistic(StatisticName::COLLECT_GOALS, CalculateGoalDelta(applicator),
                                               /*saveUser=*/true);
}
