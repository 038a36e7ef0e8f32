#include "modes/campaign/mechanics/ApplyRandomPuzzleTileMechanicScreenMechanic.h"

#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "plate/level/ILevelScreen.h"
#include "plate/mechanics/IPuzzleTileMechanic.h"
#include "plate/mechanics/MechanicManager.h"
#include "plate/plate/PlateTile.h"

REGISTER_TYPE(ApplyRandomPuzzleTileMechanicScreenMechanic)

Routine ApplyRandomPuzzleTileMechanicScreenMechanic::TriggerEffect(
    std::shared_ptr<IScreenMechanicApplicator> applicator) {
  ILevelScreen* screen = GetScreenToActOn(applicator.get());
  if (!screen) co_return;
  const auto mechanic = MechanicManager::instance().GetPuzzleTileMechanic(mechanicName);
  if (!mechanic) co_return Log::Warning("Cannot trigger effect; mechanic not found " + mechanicName + ".");
  if (!screen->GetTiles()) co_return;

  PlateTiles free = *screen->GetTiles();
  std::erase_if(free, [](const Ref<PlateTile>& tile) { return !tile || tile->mechanicApplicator(); });
  Random::Shuffle(free);
  for (int i = 0; i < count && i < std::ssize(free); ++i) free[i]->ApplyMechanic(mechanic);

  screen->RemoveMechanic(applicator);
  co_await NextFrame();
}
