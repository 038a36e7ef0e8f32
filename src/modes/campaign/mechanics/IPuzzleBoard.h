#pragma once

/// What slot mechanics know of a puzzle's screen beyond its being an ILevelScreen.
class IPuzzleBoard {
 public:
  virtual ~IPuzzleBoard() = default;

  /// What a point gate loses when it is hit now: the points of the word, or the strength of the item.
  virtual int pointsObstacleDelta() const = 0;
};
