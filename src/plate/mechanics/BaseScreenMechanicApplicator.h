#pragma once

#include <memory>

#include "economy/effects/BaseApplicator.h"
#include "plate/mechanics/IScreenMechanic.h"

/// Binds a mechanic to a screen; enough for every mechanic that keeps no state of its own.
class BaseScreenMechanicApplicator : public BaseApplicator<IScreenMechanicApplicator> {
 public:
  /// Without either it warns, and its hooks do nothing.
  BaseScreenMechanicApplicator(std::shared_ptr<IScreenMechanic> mechanic, Ref<ILevelScreen> screen);

  IScreenMechanic* mechanic() const final { return m_mechanic.get(); }
  ILevelScreen* screen() const final { return m_screen.get(); }
  std::shared_ptr<Sprite> GetIcon() const final;

  bool ShouldTriggerEffectOnPlateRerolled() const;
  bool ShouldTriggerEffectOnLevelStart() const;
  bool ShouldTriggerEffectOnLevelWon() const;
  Routine OnPlateRerolled() override;
  Routine OnLevelStart() override;
  Routine OnLevelWon() override;

 private:
  Routine TriggerEffect();

  std::shared_ptr<IScreenMechanic> m_mechanic;
  Ref<ILevelScreen> m_screen;
};
