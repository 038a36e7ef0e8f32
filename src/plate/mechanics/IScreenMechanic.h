#pragma once

#include <memory>

#include "economy/effects/IApplicator.h"
#include "engine/scene/Routine.h"
#include "plate/mechanics/INamedMechanic.h"

class ILevelScreen;
class IScreenMechanicApplicator;
class Sprite;

/// Acts on a whole level: as an item that the player uses, or applied to a screen, which then asks it at
/// certain moments whether it has something to do.
class IScreenMechanic : public INamedMechanic, public std::enable_shared_from_this<IScreenMechanic> {
 public:
  virtual std::shared_ptr<Sprite> GetIcon() const = 0;
  /// A new one for each screen and use. Callers pass the mechanic itself.
  virtual std::shared_ptr<IScreenMechanicApplicator> GetApplicator(std::shared_ptr<IScreenMechanic> mechanic,
                                                                   Ref<ILevelScreen> screen) = 0;

  virtual bool ShouldTriggerEffectOnPlateRerolled(const IScreenMechanicApplicator& applicator) const = 0;
  virtual bool ShouldTriggerEffectOnLevelStart(const IScreenMechanicApplicator& applicator) const = 0;
  virtual bool ShouldTriggerEffectOnLevelWon(const IScreenMechanicApplicator& applicator) const = 0;
  virtual Routine TriggerEffect(std::shared_ptr<IScreenMechanicApplicator> applicator) = 0;

  BOOST_DESCRIBE_CLASS(IScreenMechanic, (INamedMechanic), (), (), ())
};

/// A screen mechanic on one level screen.
class IScreenMechanicApplicator : public IApplicator,
                                  public std::enable_shared_from_this<IScreenMechanicApplicator> {
 public:
  virtual IScreenMechanic* mechanic() const = 0;
  virtual ILevelScreen* screen() const = 0;  ///< null once the screen is gone
  virtual std::shared_ptr<Sprite> GetIcon() const = 0;

  /// Each runs the mechanic's effect to its end, if the mechanic cares for that moment.
  virtual Routine OnPlateRerolled() = 0;
  virtual Routine OnLevelStart() = 0;
  virtual Routine OnLevelWon() = 0;
};
