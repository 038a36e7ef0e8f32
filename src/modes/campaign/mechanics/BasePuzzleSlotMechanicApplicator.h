#pragma once

#include "economy/effects/BaseApplicator.h"
#include "modes/campaign/mechanics/IPuzzleSlot.h"
#include "modes/campaign/mechanics/IPuzzleSlotMechanic.h"

/// Keeps a slot's armor and countdown, which know nothing of each other: hits wear the first, and words that
/// are spelled while the row is active the second.
class BasePuzzleSlotMechanicApplicator : public BaseApplicator<IPuzzleSlotMechanicApplicator> {
 public:
  BasePuzzleSlotMechanicApplicator(IPuzzleSlotMechanic& mechanic, IPuzzleSlot& slot);

  IPuzzleSlotMechanic& mechanic() const final { return *m_mechanic; }
  IPuzzleSlot& slot() const final { return *m_slot; }
  int armor() const final { return m_armor; }
  int counter() const final { return m_counter; }
  int GetMechanicValue() const override { return 0; }

  bool CanTriggerEffectOnWordSpelledCurrent(int spelledWordLength) const final;
  void OnWordSpelledCurrent(ILevelScreen& screen) override;
  void OnWordSpelledActive(ILevelScreen& screen) override;
  void OnLevelWon(ILevelScreen& screen) override;
  void OnItemTrigger(ILevelScreen& screen) override;

 protected:
  virtual void TriggerEffect(ILevelScreen& screen) { m_mechanic->TriggerEffect(*this, screen); }

 private:
  bool TryDecrementArmor();

  const std::shared_ptr<IPuzzleSlotMechanic> m_mechanic;
  const Ref<IPuzzleSlot> m_slot;
  int m_armor, m_counter;
};
