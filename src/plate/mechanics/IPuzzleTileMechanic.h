#pragma once

#include <memory>

#include "economy/effects/IApplicator.h"
#include "engine/core/Ref.h"
#include "plate/mechanics/INamedMechanic.h"

class IPuzzleSlotMechanicApplicator;
class IPuzzleTileMechanicApplicator;
class PlateTile;
class Sprite;

/// Sits on a tile of the plate in the puzzle mode, and acts on the slot that the tile's letter lands in.
class IPuzzleTileMechanic : public INamedMechanic {
 public:
  virtual std::shared_ptr<Sprite> GetIcon() const = 0;
  /// A new one for each tile. Callers pass the mechanic itself.
  virtual std::shared_ptr<IPuzzleTileMechanicApplicator> GetApplicator(
      std::shared_ptr<IPuzzleTileMechanic> mechanic, const Ref<PlateTile>& tile) = 0;
  virtual bool DoesApplyToSlotMechanic(const IPuzzleSlotMechanicApplicator& applicator) const = 0;

  BOOST_DESCRIBE_CLASS(IPuzzleTileMechanic, (INamedMechanic), (), (), ())
};

/// A tile mechanic on one tile, which owns it.
class IPuzzleTileMechanicApplicator : public IApplicator {
 public:
  virtual std::shared_ptr<IPuzzleTileMechanic> mechanic() const = 0;
  virtual PlateTile* tile() const = 0;
  virtual std::shared_ptr<Sprite> GetIcon() const = 0;
};
