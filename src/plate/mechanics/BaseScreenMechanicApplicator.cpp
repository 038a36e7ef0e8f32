/*
 * Forwards the screen's moments to a mechanic. Each hook first asks the mechanic whether it cares,
 * and only then runs the effect and waits for it.
 */
#include "plate/mechanics/BaseScreenMechanicApplicator.h"

#include "plate/level/ILevelScreen.h"

BaseScreenMechanicApplicator::BaseScreenMechanicApplicator(std::shared_ptr<IScreenMechanic> mechanic,
                                                           Ref<ILevelScreen> screen)
    : m_mechanic(std::move(mechanic)), m_screen(std::move(screen)) {
  // A missing part is only reported; the object still exists, and the checks below keep its hooks
  // idle.
  if (!m_mechanic) WarnOfInvalidField("mechanic");
  if (!m_screen) WarnOfInvalidField("screen");
}

std::shared_ptr<Sprite> BaseScreenMechanicApplicator::GetIcon() const {
  return m_mechanic ? m_mechanic->GetIcon() : nullptr;
}

bool BaseScreenMechanicApplicator::ShouldTriggerEffectOnPlateRerolled() const {
  return m_mechanic && m_mechanic->ShouldTriggerEffectOnPlateRerolled(*this);
}

bool BaseScreenMechanicApplicator::ShouldTriggerEffectOnLevelStart() const {
  return m_mechanic && m_mechanic->ShouldTriggerEffectOnLevelStart(*this);
}

bool BaseScreenMechanicApplicator::ShouldTriggerEffectOnLevelWon() const {
  return m_mechanic && m_mechanic->ShouldTriggerEffectOnLevelWon(*this);
}

Routine BaseScreenMechanicApplicator::OnPlateRerolled() {
  if (ShouldTriggerEffectOnPlateRerolled()) co_await TriggerEffect();
}

Routine BaseScreenMechanicApplicator::OnLevelStart() {
  if (ShouldTriggerEffectOnLevelStart()) co_await TriggerEffect();
}

Routine BaseScreenMechanicApplicator::OnLevelWon() {
  if (ShouldTriggerEffectOnLevelWon()) co_await TriggerEffect();
}

Routine BaseScreenMechanicApplicator::TriggerEffect() {
  // The mechanic needs no check here, since each hook has already found it through its question.
  // The effect runs as a routine of the screen. shared_from_this needs this object to be held by a
  // shared_ptr, as GetApplicator does.
  if (m_screen) co_await m_screen->StartRoutine(m_mechanic->TriggerEffect(shared_from_this()));
}
