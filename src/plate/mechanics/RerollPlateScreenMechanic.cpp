/*
 * Starts the reroll as a routine of the level screen and waits for it, or ends at once without a
 * screen.
 */
#include "plate/mechanics/RerollPlateScreenMechanic.h"

#include "engine/core/Describe.h"
#include "plate/level/ILevelScreen.h"

REGISTER_TYPE(RerollPlateScreenMechanic)

Routine RerollPlateScreenMechanic::TriggerEffect(std::shared_ptr<IScreenMechanicApplicator> applicator) {
  if (ILevelScreen* screen = GetScreenToActOn(applicator.get()))
    co_await screen->StartRoutine(screen->TryRerollPlate());
}
