/*
 * Answers questions about a row from its slots: how long a word may be, whether the row can drop,
 * what it adds to a score and which mechanics a length hits. Every answer starts from a fresh list
 * of applicators in slot order, so nothing is cached.
 */
#include "modes/campaign/rows/PuzzleRow.h"

#include <algorithm>

std::vector<const IPuzzleSlotMechanicApplicator*> PuzzleRow::GetApplicators() const {
  std::vector<const IPuzzleSlotMechanicApplicator*> applicators;
  for (const Ref<IPuzzleSlot>& slot : GetSlots())
    applicators.push_back(slot ? slot->mechanicApplicator().get() : nullptr);
  return applicators;
}

int PuzzleRow::GetMaxSpellLength() const {
  const auto applicators = GetApplicators();
  const auto blocks = [](const auto* applicator) { return applicator && applicator->IsBlockable(); };
  // Without a blocking slot the search ends at the end of the list, which gives the full slot
  // count.
  return int(std::ranges::find_if(applicators, blocks) - applicators.begin());
}

bool PuzzleRow::CanDrop() const {
  return std::ranges::all_of(GetApplicators(),
                             [](const auto* applicator) { return !applicator || applicator->IsSkippable(); });
}

int PuzzleRow::AccumulateScoreToSlot(int slotIndex) const {
  const auto applicators = GetApplicators();
  // With a block at slot 3, slotIndex 5 still sums only slots 0 to 2.
  const int covered = std::min(GetMaxSpellLength(), slotIndex);
  int score = 0;
  for (int i = 0; i < covered; ++i)
    if (applicators[i]) score += applicators[i]->mechanic().CalculateScoreDelta(*applicators[i]);
  return score;
}

std::vector<const IPuzzleSlotMechanic*> PuzzleRow::GetMechanicsHitBy(int length) const {
  std::vector<const IPuzzleSlotMechanic*> mechanics;
  for (const auto* applicator : GetApplicators())
    if (applicator && applicator->CanTriggerEffectOnWordSpelledCurrent(length))
      mechanics.push_back(&applicator->mechanic());
  return mechanics;
}
