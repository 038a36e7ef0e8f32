#pragma once

#include "modes/campaign/mechanics/BasePuzzleSlotMechanic.h"

/// A stone. No word gets past it, and its row stays until a word has run right up against it.
class ObstaclePuzzleSlotMechanic : public BasePuzzleSlotMechanic {
 public:
  PuzzleSlotEvaluationType GetPuzzleSlotEvaluationType() const override {
    return PuzzleSlotEvaluationType::JustAfter;
  }
  bool IsBlockable() const override { return true; }
  bool IsSkippable() const override { return false; }
  /// It leaves room for the shortest word.
  bool IsAllowedInSlot(int slotIndex) const override { return slotIndex >= 2; }

  BOOST_DESCRIBE_CLASS(ObstaclePuzzleSlotMechanic, (BasePuzzleSlotMechanic), (), (), ())

 protected:
  void TakeEffect(IPuzzleSlotMechanicApplicator& applicator, ILevelScreen& screen) const override;
};
