#pragma once

#include "plate/level/BaseProgressPanel.h"
#include "plate/objectives/IObjective.h"

class BasePuzzleLevelScreen;
class PuzzleObjectiveCellLayout;

/// Moves, score and stars, and what is still to be collected.
class PuzzleProgressPanel : public BaseProgressPanel<BasePuzzleLevelScreen> {
 public:
  Ref<PuzzleObjectiveCellLayout> objectiveLayout;

  void Populate(ILevelScreen& screen) override;
  void PopulateObjectives(const Objectives& objectives);  ///< those that are PuzzleLevelObjectives

  BOOST_DESCRIBE_CLASS(PuzzleProgressPanel, (BaseProgressPanel), (objectiveLayout), (), ())
};
