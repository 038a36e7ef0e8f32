#pragma once

#include "modes/campaign/mechanics/BasePuzzleSlotMechanic.h"

/// The worst balloon: a word that ends on it loses the level, unless the same word wins it.
class LoseLevelPuzzleSlotMechanic : public BasePuzzleSlotMechanic {
 public:
  PuzzleSlotEvaluationType GetPuzzleSlotEvaluationType() const override {
    return PuzzleSlotEvaluationType::Exactly;
  }
  PuzzleSlotItemTriggerType GetPuzzleSlotItemTriggerType() const override {
    return PuzzleSlotItemTriggerType::Remove;
  }
  bool IsAllowedInSlot(int slotIndex) const override { return slotIndex >= 1; }

  BOOST_DESCRIBE_CLASS(LoseLevelPuzzleSlotMechanic, (BasePuzzleSlotMechanic), (), (), ())

 protected:
  void TakeEffect(IPuzzleSlotMechanicApplicator& applicator, ILevelScreen& screen) const override;
};
