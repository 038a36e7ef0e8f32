#pragma once

#include "modes/campaign/mechanics/BasePuzzleSlotMechanic.h"

/// Something to collect by spelling over it. Its row stays until that is done.
class AddGoalPuzzleSlotMechanic : public BasePuzzleSlotMechanic {
 public:
  int goals = 0;

  PuzzleSlotItemTriggerType GetPuzzleSlotItemTriggerType() const override;
  bool IsSkippable() const override { return goals < 1; }
  bool ShouldTriggerEffectOnLevelWon() const override { return true; }

  /// Its goals, multiplied by the tile that is spelled over it.
  int CalculateGoalDelta(const IPuzzleSlotMechanicApplicator& applicator) const;
  int CalculateScoreDelta(const IPuzzleSlotMechanicApplicator& applicator) const override;

  BOOST_DESCRIBE_CLASS(AddGoalPuzzleSlotMechanic, (BasePuzzleSlotMechanic), (goals), (), ())

 protected:
  void TakeEffect(IPuzzleSlotMechanicApplicator& applicator, ILevelScreen& screen) const override;
};
