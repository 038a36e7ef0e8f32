#pragma once

#include <memory>

#include "plate/mechanics/IScreenMechanic.h"

/// Binds a mechanic to a screen; enough for every mechanic that keeps no state of its own.
class BaseScreenMechanicApplicator : public IScreenMechanicApplicator {
 public:
  static constexpr const char* APPLY_FIELD_WARNING = "Cannot apply {0}; \"{1}\" field is invalid.";

  /// Without either it warns, and its hooks do nothing.
  BaseScreenMechanicApplicator(std::shared_ptr<IScreenMechanic> mechanic, Ref<ILevelScreen> screen);

  IScreenMechanic* mechanic() const final { return m_mechanic.get(); }
  ILevelScreen* screen() const final { return m_screen.get(); }
  std::shared_ptr<Sprite> GetIcon() const final;

  bool applied() const final { return m_applied; }
  void Apply() final;
  void Remove() final;

  bool ShouldTriggerEffectOnPlateRerolled() const;
  bool ShouldTriggerEffectOnLevelStart() const;
  bool ShouldTriggerEffectOnLevelWon() const;
  Routine OnPlateRerolled() override;
  Routine OnLevelStart() override;
  Routine OnLevelWon() override;

 protected:
  virtual void ApplyInternal() {}
  virtual void RemoveInternal() {}

 private:
  Routine TriggerEffect();

  std::shared_ptr<IScreenMechanic> m_mechanic;
  Ref<ILevelScreen> m_screen;
  bool m_applied = false;
};
