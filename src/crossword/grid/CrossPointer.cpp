/*
 * Turns a direction round. Left and None share the default branch, so a pointer without direction
 * has its right neighbour as GetPrevious.
 */
#include "crossword/grid/CrossPointer.h"

CrossDirection CrossPointer::GetOppositeDirection(CrossDirection direction) {
  switch (direction) {
    case CrossDirection::Right:
      return CrossDirection::Left;
    case CrossDirection::Up:
      return CrossDirection::Down;
    case CrossDirection::Down:
      return CrossDirection::Up;
    default:
      return CrossDirection::Right;
  }
}
