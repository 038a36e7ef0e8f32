#include "modes/campaign/mechanics/BasePuzzleSlotMechanicApplicator.h"

#include "content/audio/AudioManager.h"
#include "plate/level/ILevelScreen.h"

BasePuzzleSlotMechanicApplicator::BasePuzzleSlotMechanicApplicator(IPuzzleSlotMechanic& mechanic,
                                                                   IPuzzleSlot& slot)
    : m_mechanic(mechanic.shared_from_this()),
      m_slot(slot),
      m_armor(mechanic.GetArmor()),
      m_counter(mechanic.GetCounter()) {}

bool BasePuzzleSlotMechanicApplicator::CanTriggerEffectOnWordSpelledCurrent(int spelledWordLength) const {
  if (!applied() || !m_slot) return false;
  return PuzzleSlotEvaluationUtil::Evaluate(spelledWordLength, m_slot->index(),
                                            m_mechanic->GetPuzzleSlotEvaluationType());
}

Routine BasePuzzleSlotMechanicApplicator::OnWordSpelledCurrent(Ref<ILevelScreen> screen) {
  if (!screen || !CanTriggerEffectOnWordSpelledCurrent(screen->GetSpelledWordLength())) co_return;
  if (!TryDecrementArmor()) co_await TriggerEffect(screen);
}

Routine BasePuzzleSlotMechanicApplicator::OnWordSpelledActive(Ref<ILevelScreen>) {
  if (applied() && TryDecrementCounter() && m_counter == 0) LeaveWithoutEffect();
  co_await NextFrame();
}

Routine BasePuzzleSlotMechanicApplicator::OnLevelWon(Ref<ILevelScreen> screen) {
  if (screen && m_mechanic->ShouldTriggerEffectOnLevelWon()) co_await TriggerEffect(screen);
}

Routine BasePuzzleSlotMechanicApplicator::OnItemTrigger(Ref<ILevelScreen> screen) {
  if (!applied() || !screen || TryDecrementArmor()) co_return;

  const PuzzleSlotItemTriggerType type = m_mechanic->GetPuzzleSlotItemTriggerType();
  if (type == PuzzleSlotItemTriggerType::Trigger) co_await TriggerEffect(screen);
  if (type == PuzzleSlotItemTriggerType::Remove) LeaveWithoutEffect();
}

Routine BasePuzzleSlotMechanicApplicator::TriggerEffect(Ref<ILevelScreen> screen) {
  return m_mechanic->TriggerEffect(shared_from_this(), screen);
}

bool BasePuzzleSlotMechanicApplicator::TryDecrementArmor() {
  if (m_armor < 1) return false;
  --m_armor;
  if (m_slot) m_slot->RefreshArmor();
  AudioManager::instance().PlayEffect("Mechanic_armor");
  return true;
}

bool BasePuzzleSlotMechanicApplicator::TryDecrementCounter() {
  if (m_counter < 1) return false;
  --m_counter;
  if (m_slot) m_slot->RefreshCounter();
  return true;
}

void BasePuzzleSlotMechanicApplicator::LeaveWithoutEffect() {
  if (m_slot) m_slot->RemoveMechanic(/*releaseAsset=*/false);
}
