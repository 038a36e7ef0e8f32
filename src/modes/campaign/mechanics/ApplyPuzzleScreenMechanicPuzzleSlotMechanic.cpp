/*
 * Finds a screen mechanic by name and applies it to the level when the slot is set off.
 */
#include "modes/campaign/mechanics/ApplyPuzzleScreenMechanicPuzzleSlotMechanic.h"

#include "engine/core/Describe.h"
#include "plate/level/ILevelScreen.h"
#include "plate/mechanics/IScreenMechanic.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(ApplyPuzzleScreenMechanicPuzzleSlotMechanic)

void ApplyPuzzleScreenMechanicPuzzleSlotMechanic::TakeEffect(IPuzzleSlotMechanicApplicator&,
                                                             ILevelScreen& screen) const {
  // Looked up at each trigger, so MechanicManager must know the name by then.
  screen.ApplyMechanic(MechanicManager::instance().GetScreenMechanic(mechanicName));
}
