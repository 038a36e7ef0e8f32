#pragma once

#include "plate/mechanics/BaseItemScreenMechanic.h"

class BasePuzzleLevelScreen;
class PuzzleSlotCell;

/// An item that sets off slot mechanics without a word. The item bar lets the player choose which.
class BasePuzzleTriggerMechanicsScreenMechanic : public BaseItemScreenMechanic {
 public:
  int pointsObstacleDelta = 0;  ///< what it takes off a point gate

  Routine TriggerEffect(std::shared_ptr<IScreenMechanicApplicator> applicator) override;
  bool TryResolveRowsAfterUse() const override { return false; }

  BOOST_DESCRIBE_CLASS(BasePuzzleTriggerMechanicsScreenMechanic, (BaseItemScreenMechanic),
                       (pointsObstacleDelta), (), ())

 protected:
  virtual Routine TriggerEffectInternal(Ref<BasePuzzleLevelScreen> puzzleScreen) = 0;
  Routine TriggerSlot(Ref<PuzzleSlotCell> slot, Ref<BasePuzzleLevelScreen> puzzleScreen);
};

/// All of a row, from the left.
class PuzzleRowTriggerMechanicsScreenMechanic : public BasePuzzleTriggerMechanicsScreenMechanic {
  BOOST_DESCRIBE_CLASS(PuzzleRowTriggerMechanicsScreenMechanic, (BasePuzzleTriggerMechanicsScreenMechanic),
                       (), (), ())

 protected:
  Routine TriggerEffectInternal(Ref<BasePuzzleLevelScreen> puzzleScreen) override;
};

class PuzzleSlotTriggerMechanicsScreenMechanic : public BasePuzzleTriggerMechanicsScreenMechanic {
  BOOST_DESCRIBE_CLASS(PuzzleSlotTriggerMechanicsScreenMechanic, (BasePuzzleTriggerMechanicsScreenMechanic),
                       (), (), ())

 protected:
  Routine TriggerEffectInternal(Ref<BasePuzzleLevelScreen> puzzleScreen) override;
};
