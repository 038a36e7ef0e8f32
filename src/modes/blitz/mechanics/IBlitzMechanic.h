#pragma once

#include <memory>

#include "economy/effects/IApplicator.h"
#include "engine/core/Ref.h"
#include "engine/scene/Routine.h"
#include "plate/mechanics/INamedMechanic.h"

class BlitzLevelScreen;
class BlitzSlotCell;
class BlitzWordCell;
class SceneObject;
class Sprite;

// What a letter slot or a whole target word carries until the word is spelled. The two families differ only
// in their cell.

/// A mechanic on one cell, which owns it.
template <class TMechanic, class TCell>
class IBlitzMechanicApplicator : public IApplicator {
 public:
  using Mechanic = TMechanic;
  using Cell = TCell;

  virtual const std::shared_ptr<TMechanic>& mechanic() const = 0;
  virtual TCell* cell() const = 0;
  virtual Routine OnWordSpelled(Ref<BlitzLevelScreen> screen) = 0;
};

/// One object of each name is shared by all cells, so it keeps nothing of any of them.
template <class TMechanic, class TCell>
class IBlitzMechanic : public INamedMechanic {
 public:
  using Applicator = IBlitzMechanicApplicator<TMechanic, TCell>;

  virtual std::shared_ptr<Sprite> GetIcon() const = 0;
  virtual SceneObject* LoadAsset() const = 0;
  /// `mechanic` is this one, for the applicator to keep.
  virtual std::shared_ptr<Applicator> GetApplicator(std::shared_ptr<TMechanic> mechanic,
                                                    TCell& cell) const = 0;
  virtual Routine TriggerEffect(std::shared_ptr<Applicator> applicator,
                                Ref<BlitzLevelScreen> screen) const = 0;
};

class IBlitzSlotMechanic : public IBlitzMechanic<IBlitzSlotMechanic, BlitzSlotCell> {
  BOOST_DESCRIBE_CLASS(IBlitzSlotMechanic, (INamedMechanic), (), (), ())
};

class IBlitzWordMechanic : public IBlitzMechanic<IBlitzWordMechanic, BlitzWordCell> {
  BOOST_DESCRIBE_CLASS(IBlitzWordMechanic, (INamedMechanic), (), (), ())
};

using IBlitzSlotMechanicApplicator = IBlitzSlotMechanic::Applicator;
using IBlitzWordMechanicApplicator = IBlitzWordMechanic::Applicator;
