/*
 * Splits a gate in two: the mechanic holds the full price, shared by all slots that use it, and
 * the applicator holds what one slot still asks for. Hits reach the applicator first, and it
 * passes them on to the mechanic only when its own count is used up.
 */
#pragma once

#include "modes/campaign/mechanics/BasePuzzleSlotMechanicApplicator.h"
#include "modes/campaign/mechanics/ObstaclePuzzleSlotMechanic.h"

/// A gate. It stands in the way like a stone until the words before it have earned enough points together.
class PointObstaclePuzzleSlotMechanic : public ObstaclePuzzleSlotMechanic {
 public:
  int points = 0;

  std::string GetLevelEditorInfo() const override;
  std::shared_ptr<IPuzzleSlotMechanicApplicator> GetApplicator(IPuzzleSlot& slot) override;
  // Wider than the stone's rule: a gate at index 5 is hit by words of up to 5 letters, where a
  // stone asks for exactly 5.
  PuzzleSlotEvaluationType GetPuzzleSlotEvaluationType() const override {
    return PuzzleSlotEvaluationType::Without;
  }

  BOOST_DESCRIBE_CLASS(PointObstaclePuzzleSlotMechanic, (ObstaclePuzzleSlotMechanic), (points), (), ())

 protected:
  void TakeEffect(IPuzzleSlotMechanicApplicator& applicator, ILevelScreen& screen) const override;
  bool HasTriggerSound() const override { return true; }
};

class PointObstaclePuzzleSlotMechanicApplicator : public BasePuzzleSlotMechanicApplicator {
 public:
  PointObstaclePuzzleSlotMechanicApplicator(PointObstaclePuzzleSlotMechanic& gate, IPuzzleSlot& slot)
      : BasePuzzleSlotMechanicApplicator(gate, slot), m_points(gate.points) {}

  int GetMechanicValue() const override { return m_points; }

 protected:
  void TriggerEffect(ILevelScreen& screen) override;

 private:
  // Starts as a copy of the gate's points, so wearing down one gate leaves the others alone.
  int m_points;  // still to be earned
};
