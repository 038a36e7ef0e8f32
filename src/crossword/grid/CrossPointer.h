#pragma once

#include "crossword/grid/CrossCell.h"

/// A cursor that walks over a grid. It is a value: to come back, keep a copy.
struct CrossPointer {
  CrossCell cell;
  CrossDirection direction = CrossDirection::None;

  CrossCell GetNext(int steps = 1) const { return cell.GetNeighbor(direction, steps); }
  CrossCell GetPrevious() const { return cell.GetNeighbor(GetOppositeDirection(direction)); }
  void MoveNext(int iterations = 1) { cell = GetNext(iterations); }

  static CrossDirection GetOppositeDirection(CrossDirection direction);  ///< Right for None

  bool operator==(const CrossPointer&) const = default;
};
