#pragma once

#include <memory>

#include "economy/effects/BaseApplicator.h"
#include "plate/mechanics/IScreenMechanic.h"

/// Binds a mechanic to a screen; enough for every mechanic that keeps no state of its own.
class BaseScreenMechanicApplicator : public BaseApplicator<IScreenMechanicApplicator> {
 public:
  static constexpr const char* APPLY_FIELD_WARNING = "Cannot apply {0}; \"{1}\" field is invalid.";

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
