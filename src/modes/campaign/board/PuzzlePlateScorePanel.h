#pragma once

#include "plate/level/BasePlateScorePanel.h"

class BasePuzzleLevelScreen;

/// Also shows when a multiplier is among the points.
class PuzzlePlateScorePanel : public BasePlateScorePanel<BasePuzzleLevelScreen> {
 public:
  void Refresh() override;

  BOOST_DESCRIBE_CLASS(PuzzlePlateScorePanel, (BasePlateScorePanel), (), (), ())
};
