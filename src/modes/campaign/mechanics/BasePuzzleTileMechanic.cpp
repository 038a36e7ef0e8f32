#include "modes/campaign/mechanics/BasePuzzleTileMechanic.h"

#include <fmt/core.h>

#include "content/assets/SpriteManager.h"
#include "engine/core/Describe.h"
#include "plate/mechanics/BaseScreenMechanicApplicator.h"
#include "plate/plate/PlateTile.h"

REGISTER_TYPE(BasePuzzleTileMechanic)

std::shared_ptr<Sprite> BasePuzzleTileMechanic::GetIcon() const {
  return SpriteManager::instance().LoadPrefixedSprite("MechanicIcon_", name);
}

std::shared_ptr<IPuzzleTileMechanicApplicator> BasePuzzleTileMechanic::GetApplicator(
    std::shared_ptr<IPuzzleTileMechanic> mechanic, PlateTile& tile) {
  return std::make_shared<BasePuzzleTileMechanicApplicator>(std::move(mechanic), tile);
}

BasePuzzleTileMechanicApplicator::BasePuzzleTileMechanicApplicator(
    std::shared_ptr<IPuzzleTileMechanic> mechanic, PlateTile& tile)
    : m_mechanic(std::move(mechanic)), m_tile(tile) {
  if (!m_mechanic)
    Log::Warning(
        fmt::format(BaseScreenMechanicApplicator::APPLY_FIELD_WARNING, ClassName(*this), "mechanic"));
}
