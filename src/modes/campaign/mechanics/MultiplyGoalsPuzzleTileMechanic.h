#pragma once

#include "modes/campaign/mechanics/BasePuzzleTileMechanic.h"

/// Multiplies the goal that its tile is spelled over.
class MultiplyGoalsPuzzleTileMechanic : public BasePuzzleTileMechanic {
 public:
  int multiplier = 0;

  bool DoesApplyToSlotMechanic(const IPuzzleSlotMechanicApplicator& applicator) const override;

  BOOST_DESCRIBE_CLASS(MultiplyGoalsPuzzleTileMechanic, (BasePuzzleTileMechanic), (multiplier), (), ())
};
