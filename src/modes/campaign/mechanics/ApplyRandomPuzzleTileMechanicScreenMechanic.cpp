/*
 * Marks random free tiles with a tile mechanic and then takes itself off the screen.
 */
#include "modes/campaign/mechanics/ApplyRandomPuzzleTileMechanicScreenMechanic.h"

#include "engine/core/Describe.h"
#include "plate/level/ILevelScreen.h"
#include "plate/mechanics/IPuzzleTileMechanic.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(ApplyRandomPuzzleTileMechanicScreenMechanic)

Routine ApplyRandomPuzzleTileMechanicScreenMechanic::TriggerEffect(
    std::shared_ptr<IScreenMechanicApplicator> applicator) {
  ILevelScreen* screen = GetScreenToActOn(applicator.get());
  if (!screen) co_return;
  const auto mechanic = MechanicManager::instance().GetPuzzleTileMechanic(mechanicName);
  if (!mechanic) co_return Log::Warning("Cannot trigger effect; mechanic not found " + mechanicName + ".");
  if (!screen->GetTiles()) co_return;
  // Works on a copy, so the screen's own list keeps its order.
  MarkFreeTiles(*screen->GetTiles(), mechanic);

  // Reached only after the marking: the early returns above leave the mechanic on the screen.
  screen->RemoveMechanic(applicator);
  co_await NextFrame();
}
