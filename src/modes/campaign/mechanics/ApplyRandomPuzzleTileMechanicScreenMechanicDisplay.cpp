/*
 * Picks random tiles that have no mechanic yet and gives them one.
 */
#include "engine/core/Random.h"
#include "modes/campaign/mechanics/ApplyRandomPuzzleTileMechanicScreenMechanic.h"
#include "plate/plate/PlateTile.h"

void ApplyRandomPuzzleTileMechanicScreenMechanic::MarkFreeTiles(
    PlateTiles tiles, const std::shared_ptr<IPuzzleTileMechanic>& mechanic) const {
  std::erase_if(tiles, [](const Ref<PlateTile>& tile) { return !tile || tile->mechanicApplicator(); });
  Random::Shuffle(tiles);
  // Taking the front of the shuffled list picks no entry twice; count 5 with 3 free tiles marks 3.
  for (int i = 0; i < count && i < std::ssize(tiles); ++i) tiles[i]->ApplyMechanic(mechanic);
}
