/*
 * Rolls a crate's content when its applicator is put into the slot, and hands that content to the
 * slot when the crate is set off. The roll is kept in the applicator, so what the crate holds is
 * settled before it opens.
 */
#include "modes/campaign/mechanics/ContainerPuzzleSlotMechanic.h"

#include "economy/loot/MechanicLoot.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Describe.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(ContainerPuzzleSlotMechanic)

std::shared_ptr<IPuzzleSlotMechanicApplicator> ContainerPuzzleSlotMechanic::GetApplicator(IPuzzleSlot& slot) {
  // Slots share the crate mechanic but not the applicator, so two crates of one kind can hold
  // different things.
  return std::make_shared<ContainerPuzzleSlotMechanicApplicator>(*this, slot);
}

std::shared_ptr<IPuzzleSlotMechanic> ContainerPuzzleSlotMechanic::RollForContainedMechanic() const {
  const std::string content = MechanicLoot::RollForMechanicName(lootTableName);
  return content.empty() ? nullptr : MechanicManager::instance().GetPuzzleSlotMechanic(content);
}

void ContainerPuzzleSlotMechanic::TriggerEffect(IPuzzleSlotMechanicApplicator& applicator,
                                                ILevelScreen& screen) {
  // Asked first: a crate that has left its slot is empty.
  const auto content = dynamic_cast<ContainerPuzzleSlotMechanicApplicator&>(applicator).containedMechanic();
  BasePuzzleSlotMechanic::TriggerEffect(applicator, screen);
  // The slot holds one mechanic at a time, so the content goes in after the crate has been dealt
  // with.
  if (content) applicator.slot().ApplyMechanic(content);
}

void ContainerPuzzleSlotMechanic::TakeEffect(IPuzzleSlotMechanicApplicator&, ILevelScreen&) const {
  StatisticManager::instance().IncrementStatistic(StatisticName::COLLECT_CRATES);
}

// A roll that the slot does not allow is not repeated: a stone needs index 2 or more, so one
// rolled for index 1 leaves the crate empty.
void ContainerPuzzleSlotMechanicApplicator::ApplyInternal() {
  m_containedMechanic = m_crate.RollForContainedMechanic();
  // A stone in one of the first slots would leave no room for any word.
  if (m_containedMechanic && !m_containedMechanic->IsAllowedInSlot(slot().index()))
    m_containedMechanic = nullptr;
}
