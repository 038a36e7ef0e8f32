#pragma once

#include <vector>

#include "engine/core/Ref.h"

class IPuzzleSlot;

/// What mechanics know of a puzzle's screen beyond its being an ILevelScreen.
class IPuzzleBoard {
 public:
  virtual ~IPuzzleBoard() = default;

  /// What a point gate loses when it is hit now: the points of the word, or the strength of the item.
  virtual int pointsObstacleDelta() const = 0;
  virtual void SetPointsObstacleDelta(int points) = 0;

  // --- the target of the item in use, if it has one
  virtual IPuzzleSlot* GetLastClickedSlot() const = 0;
  virtual std::vector<Ref<IPuzzleSlot>> GetLastClickedRowSlots() const = 0;  ///< from the left
};
