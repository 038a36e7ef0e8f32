/*
 * Keeps the state of one mechanic in one slot and decides when it takes effect. Armor and counter
 * are copied from the mechanic, so wearing them down here leaves the shared definition unchanged.
 * Covering words and items must first strip the armor. The counter runs apart from that and
 * removes the mechanic when it ends, without its effect.
 */
#include "modes/campaign/mechanics/BasePuzzleSlotMechanicApplicator.h"

#include "plate/level/ILevelScreen.h"

// shared_from_this needs a mechanic that a shared_ptr already owns.
BasePuzzleSlotMechanicApplicator::BasePuzzleSlotMechanicApplicator(IPuzzleSlotMechanic& mechanic,
                                                                   IPuzzleSlot& slot)
    : m_mechanic(mechanic.shared_from_this()),
      m_slot(slot),
      m_armor(mechanic.GetArmor()),
      m_counter(mechanic.GetCounter()) {}

bool BasePuzzleSlotMechanicApplicator::CanTriggerEffectOnWordSpelledCurrent(int spelledWordLength) const {
  return applied() && PuzzleSlotEvaluationUtil::Evaluate(spelledWordLength, m_slot->index(),
                                                         m_mechanic->GetPuzzleSlotEvaluationType());
}

void BasePuzzleSlotMechanicApplicator::OnWordSpelledCurrent(ILevelScreen& screen) {
  if (!CanTriggerEffectOnWordSpelledCurrent(screen.GetSpelledWordLength())) return;
  // Each hit costs one armor: with armor 2, the third covering word sets off the effect.
  if (!TryDecrementArmor()) TriggerEffect(screen);
}

void BasePuzzleSlotMechanicApplicator::OnWordSpelledActive(ILevelScreen&) {
  // A counter that starts at 0 never ticks. From 2, the first call leaves 1 and reports the change
  // to the slot, and the second removes the mechanic.
  if (!applied() || m_counter < 1) return;
  --m_counter;
  if (m_counter > 0)
    m_slot->DidChangeMechanic("");
  else
    m_slot->RemoveMechanic("");
}

void BasePuzzleSlotMechanicApplicator::OnLevelWon(ILevelScreen& screen) {
  if (m_mechanic->ShouldTriggerEffectOnLevelWon()) TriggerEffect(screen);
}

void BasePuzzleSlotMechanicApplicator::OnItemTrigger(ILevelScreen& screen) {
  if (!applied() || TryDecrementArmor()) return;

  const PuzzleSlotItemTriggerType type = m_mechanic->GetPuzzleSlotItemTriggerType();
  if (type == PuzzleSlotItemTriggerType::Trigger) TriggerEffect(screen);
  if (type == PuzzleSlotItemTriggerType::Remove) m_slot->RemoveMechanic("");
}

// True means that the hit was spent on the armor, and the caller must stop there.
bool BasePuzzleSlotMechanicApplicator::TryDecrementArmor() {
  if (m_armor < 1) return false;
  --m_armor;
  m_slot->DidChangeMechanic("Mechanic_armor");
  return true;
}
