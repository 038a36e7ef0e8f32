/*
 * Describes a slot mechanic whose effect is a named screen mechanic and whose data also picks the
 * words that set it off.
 */
#pragma once

#include "modes/campaign/mechanics/BasePuzzleSlotMechanic.h"

/// Lets a screen mechanic loose on the level.
class ApplyPuzzleScreenMechanicPuzzleSlotMechanic : public BasePuzzleSlotMechanic {
 public:
  std::string mechanicName;
  // Within is the base class's own choice too, so only data that sets another value changes
  // anything.
  PuzzleSlotEvaluationType slotEvaluationType = PuzzleSlotEvaluationType::Within;

  PuzzleSlotEvaluationType GetPuzzleSlotEvaluationType() const override { return slotEvaluationType; }

  BOOST_DESCRIBE_CLASS(ApplyPuzzleScreenMechanicPuzzleSlotMechanic, (BasePuzzleSlotMechanic),
                       (mechanicName, slotEvaluationType), (), ())

 protected:
  void TakeEffect(IPuzzleSlotMechanicApplicator& applicator, ILevelScreen& screen) const override;
};
