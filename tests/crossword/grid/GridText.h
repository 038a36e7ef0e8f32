#pragma once

#include <string>

#include "crossword/grid/CrossGrid.h"

/// The box around a grid's words, a line for each row and a dot for each empty cell.
inline std::string GetGridText(const CrossGrid& grid) {
  const CrossGrid::MinMax box = grid.GetSlotsMinMax();
  std::string text;
  for (int y = box.minY; y <= box.maxY; ++y) {
    for (int x = box.minX; x <= box.maxX; ++x) text += grid.HasLetter({x, y}) ? grid.GetLetter({x, y}) : '.';
    text += '\n';
  }
  return text;
}
