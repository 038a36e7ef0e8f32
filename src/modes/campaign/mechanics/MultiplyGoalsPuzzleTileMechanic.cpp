/*
 * Tells goals from other slot mechanics by their type.
 */
#include "modes/campaign/mechanics/MultiplyGoalsPuzzleTileMechanic.h"

#include "engine/core/Describe.h"
#include "modes/campaign/mechanics/AddGoalPuzzleSlotMechanic.h"

REGISTER_TYPE(MultiplyGoalsPuzzleTileMechanic)

bool MultiplyGoalsPuzzleTileMechanic::DoesApplyToSlotMechanic(
    const IPuzzleSlotMechanicApplicator& applicator) const {
  // Classes derived from AddGoalPuzzleSlotMechanic match too; the multiplier has no say here.
  return dynamic_cast<AddGoalPuzzleSlotMechanic*>(&applicator.mechanic()) != nullptr;
}
