/*
 * Supplies what tile mechanics have in common, and an applicator that pairs a mechanic with the
 * tile that carries it. The mechanic holds the settings, while the applicator shares ownership of
 * it and answers for the tile.
 */
#pragma once

#include <string>

#include "economy/effects/BaseApplicator.h"
#include "engine/core/Ref.h"
#include "plate/mechanics/IPuzzleTileMechanic.h"

/// A tile mechanic has no effect of its own: the slot mechanics that care for it read it.
class BasePuzzleTileMechanic : public IPuzzleTileMechanic {
 public:
  std::string name;

  std::string GetName() const final { return name; }
  std::shared_ptr<Sprite> GetIcon() const override { return LoadIcon(); }
  // The applicator keeps the pointer that is passed in and not this object, so callers pass the
  // mechanic they want bound.
  std::shared_ptr<IPuzzleTileMechanicApplicator> GetApplicator(std::shared_ptr<IPuzzleTileMechanic> mechanic,
                                                               const Ref<PlateTile>& tile) override;
  // A derived mechanic has to override this to match any slot mechanic.
  bool DoesApplyToSlotMechanic(const IPuzzleSlotMechanicApplicator&) const override { return false; }

  BOOST_DESCRIBE_CLASS(BasePuzzleTileMechanic, (IPuzzleTileMechanic), (name), (), ())

 protected:
  BasePuzzleTileMechanic() = default;
};

class BasePuzzleTileMechanicApplicator : public BaseApplicator<IPuzzleTileMechanicApplicator> {
 public:
  BasePuzzleTileMechanicApplicator(std::shared_ptr<IPuzzleTileMechanic> mechanic, const Ref<PlateTile>& tile);

  std::shared_ptr<IPuzzleTileMechanic> mechanic() const final { return m_mechanic; }
  PlateTile* tile() const final { return m_tile.get(); }
  // Null when the applicator was made without a mechanic.
  std::shared_ptr<Sprite> GetIcon() const final { return m_mechanic ? m_mechanic->GetIcon() : nullptr; }

 private:
  const std::shared_ptr<IPuzzleTileMechanic> m_mechanic;
  const Ref<PlateTile> m_tile;
};
