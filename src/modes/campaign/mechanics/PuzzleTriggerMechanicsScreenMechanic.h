#pragma once

#include <vector>

#include "plate/mechanics/BaseItemScreenMechanic.h"

class IPuzzleBoard;
class IPuzzleSlot;

/// An item that sets off slot mechanics without a word. The item bar lets the player choose which.
class BasePuzzleTriggerMechanicsScreenMechanic : public BaseItemScreenMechanic {
 public:
  int pointsObstacleDelta = 0;  ///< what it takes off a point gate

  Routine TriggerEffect(std::shared_ptr<IScreenMechanicApplicator> applicator) override;
  bool TryResolveRowsAfterUse() const override { return false; }

  BOOST_DESCRIBE_CLASS(BasePuzzleTriggerMechanicsScreenMechanic, (BaseItemScreenMechanic),
                       (pointsObstacleDelta), (), ())

 protected:
  using Slots = std::vector<Ref<IPuzzleSlot>>;
  virtual Slots GetTargets(const IPuzzleBoard& board) const = 0;
};

/// All of a row, from the left.
class PuzzleRowTriggerMechanicsScreenMechanic : public BasePuzzleTriggerMechanicsScreenMechanic {
  BOOST_DESCRIBE_CLASS(PuzzleRowTriggerMechanicsScreenMechanic, (BasePuzzleTriggerMechanicsScreenMechanic),
                       (), (), ())

 protected:
  Slots GetTargets(const IPuzzleBoard& board) const override;
};

class PuzzleSlotTriggerMechanicsScreenMechanic : public BasePuzzleTriggerMechanicsScreenMechanic {
  BOOST_DESCRIBE_CLASS(PuzzleSlotTriggerMechanicsScreenMechanic, (BasePuzzleTriggerMechanicsScreenMechanic),
                       (), (), ())

 protected:
  Slots GetTargets(const IPuzzleBoard& board) const override;
};
