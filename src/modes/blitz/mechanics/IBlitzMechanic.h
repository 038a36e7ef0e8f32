#pragma once

#include <memory>

#include "economy/effects/IApplicator.h"
#include "engine/core/Ref.h"
#include "engine/scene/Routine.h"
#include "modes/blitz/mechanics/IBlitzSlot.h"
#include "plate/level/ILevelScreen.h"
#include "plate/mechanics/INamedMechanic.h"

class Sprite;

// What a letter slot or a whole target word carries until the word is spelled. The two families differ only
// in which of them carries it.

/// A mechanic on one cell, which owns it.
template <class TMechanic>
class IBlitzMechanicApplicator : public IApplicator {
 public:
  using Mechanic = TMechanic;

  virtual const std::shared_ptr<TMechanic>& mechanic() const = 0;
  virtual IBlitzSlot* slot() const = 0;
  virtual Routine OnWordSpelled(Ref<ILevelScreen> screen) = 0;
};

/// One object of each name is shared by all cells, so it keeps nothing of any of them.
template <class TMechanic>
class IBlitzMechanic : public INamedMechanic {
 public:
  using Applicator = IBlitzMechanicApplicator<TMechanic>;

  virtual std::shared_ptr<Sprite> GetIcon() const = 0;
  virtual SceneObject* LoadAsset() const = 0;
  /// `mechanic` is this one, for the applicator to keep.
  virtual std::shared_ptr<Applicator> GetApplicator(std::shared_ptr<TMechanic> mechanic,
                                                    IBlitzSlot& slot) const = 0;
  virtual Routine TriggerEffect(std::shared_ptr<Applicator> applicator, Ref<ILevelScreen> screen) const = 0;
  virtual bool OutlastsRun() const { return false; }  ///< its effect is the player's, not the run's
};

class IBlitzSlotMechanic : public IBlitzMechanic<IBlitzSlotMechanic> {
  BOOST_DESCRIBE_CLASS(IBlitzSlotMechanic, (INamedMechanic), (), (), ())
};

class IBlitzWordMechanic : public IBlitzMechanic<IBlitzWordMechanic> {
  BOOST_DESCRIBE_CLASS(IBlitzWordMechanic, (INamedMechanic), (), (), ())
};

using IBlitzSlotMechanicApplicator = IBlitzSlotMechanic::Applicator;
using IBlitzWordMechanicApplicator = IBlitzWordMechanic::Applicator;
