#pragma once

class CrossGrid;
class CrossLevelConfig;

enum class CrossMode { Core, League, Timed, Event };

/// What the level supply asks of the mode that wants a level.
class ICrossLevelScreen {
 public:
  virtual ~ICrossLevelScreen() = default;

  virtual CrossMode GetCrossMode() const = 0;
  /// League and timed: the levels completed; event: 0 to 1. The core mode is not asked.
  virtual float GetLevelDifficulty() = 0;
  /// Writes the mode's cell mechanics into a level that was just generated, and lies on `grid`.
  virtual void PlaceMechanics(CrossLevelConfig& level, const CrossGrid& grid) = 0;
};
