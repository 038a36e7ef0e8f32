#pragma once

#include <memory>
#include <string>

#include "plate/mechanics/IScreenMechanic.h"

/// A screen mechanic that cares for no moment and whose effect does nothing.
class BaseScreenMechanic : public IScreenMechanic {
 public:
  std::string name;

  std::string GetName() const final { return name; }
  std::shared_ptr<Sprite> GetIcon() const override { return LoadIcon(); }
  std::shared_ptr<IScreenMechanicApplicator> GetApplicator(std::shared_ptr<IScreenMechanic> mechanic,
                                                           Ref<ILevelScreen> screen) override;

  bool ShouldTriggerEffectOnPlateRerolled(const IScreenMechanicApplicator&) const override { return false; }
  bool ShouldTriggerEffectOnLevelStart(const IScreenMechanicApplicator&) const override { return false; }
  bool ShouldTriggerEffectOnLevelWon(const IScreenMechanicApplicator&) const override { return false; }
  Routine TriggerEffect(std::shared_ptr<IScreenMechanicApplicator> applicator) override;

  BOOST_DESCRIBE_CLASS(BaseScreenMechanic, (IScreenMechanic), (name), (), ())

 protected:
  BaseScreenMechanic() = default;

  /// The screen that an effect is to act on; null, with a warning, when there is none.
  static ILevelScreen* GetScreenToActOn(const IScreenMechanicApplicator* applicator);
};
