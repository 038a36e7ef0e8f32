#pragma once

#include "modes/campaign/mechanics/BasePuzzleSlotMechanic.h"

/// Multiplies the points of the letter that is spelled over it, once.
class MultiplyTileScorePuzzleSlotMechanic : public BasePuzzleSlotMechanic {
 public:
  int multiplier = 0;

  int CalculateScoreDelta(const IPuzzleSlotMechanicApplicator& applicator) const override;

  BOOST_DESCRIBE_CLASS(MultiplyTileScorePuzzleSlotMechanic, (BasePuzzleSlotMechanic), (multiplier), (), ())

 protected:
  /// The word has had its bonus by then.
  void TakeEffect(IPuzzleSlotMechanicApplicator&, ILevelScreen&) const override {}
  bool HasTriggerSound() const override { return true; }
};
