#pragma once

#include <string>
#include <vector>

#include "plate/level/PracticeLevel.h"
#include "plate/plate/PlateTilePanel.h"
#include "stage/Stage.h"

/// A level screen's plate with any letters, in a game that is ready.
class PlateOnStage {
 public:
  PracticeLevelScreen& screen;
  PlateTilePanel& panel;

  explicit PlateOnStage(Stage& stage);

  /// Lays them out in a random order, and waits until they have appeared.
  void Deal(const std::string& letters);
  /// Counted clockwise, round and round.
  PlateTile& Tile(int index) const { return *panel.allTiles()[index % panel.allTiles().size()]; }
  std::string Letters(const std::vector<int>& indices) const;
  /// A tile's middle, moved by so many of its widths away from the plate's middle.
  Vector2 Point(int index, float outwards = 0) const;
  std::string Selected() const;

 private:
  Stage& m_stage;
};
