/*
 * Binds a tile mechanic to one tile in a new applicator.
 */
#include "modes/campaign/mechanics/BasePuzzleTileMechanic.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(BasePuzzleTileMechanic)

std::shared_ptr<IPuzzleTileMechanicApplicator> BasePuzzleTileMechanic::GetApplicator(
    std::shared_ptr<IPuzzleTileMechanic> mechanic, const Ref<PlateTile>& tile) {
  return std::make_shared<BasePuzzleTileMechanicApplicator>(std::move(mechanic), tile);
}

BasePuzzleTileMechanicApplicator::BasePuzzleTileMechanicApplicator(
    std::shared_ptr<IPuzzleTileMechanic> mechanic, const Ref<PlateTile>& tile)
    : m_mechanic(std::move(mechanic)), m_tile(tile) {
  // A missing mechanic is only warned of here and the applicator is built all the same, so its
  // users have to allow for null.
  if (!m_mechanic) WarnOfInvalidField("mechanic");
}
