#pragma once

#include "modes/campaign/mechanics/BasePuzzleSlotMechanic.h"

/// A balloon that a word's last letter pops: a good one gives moves, a bad one takes them.
class AddMovePuzzleSlotMechanic : public BasePuzzleSlotMechanic {
 public:
  int moves = 0;

  PuzzleSlotEvaluationType GetPuzzleSlotEvaluationType() const override {
    return PuzzleSlotEvaluationType::Exactly;
  }
  PuzzleSlotItemTriggerType GetPuzzleSlotItemTriggerType() const override;
  bool IsAllowedInRepeatedRows() const override { return !IsGood(); }  ///< or the moves would never end
  bool IsAllowedInSlot(int slotIndex) const override { return slotIndex >= 1; }

  BOOST_DESCRIBE_CLASS(AddMovePuzzleSlotMechanic, (BasePuzzleSlotMechanic), (moves), (), ())

 protected:
  void TakeEffect(IPuzzleSlotMechanicApplicator& applicator, ILevelScreen& screen) const override;
  bool HasTriggerSound() const override { return true; }

 private:
  bool IsGood() const { return moves > 0; }
};
