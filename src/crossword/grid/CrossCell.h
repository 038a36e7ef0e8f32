#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "crossword/grid/CrossDirection.h"

/// A place on a crossword's grid, or beside it: CrossGrid::Contains tells. y grows downwards.
struct CrossCell {
  int x = 0, y = 0;

  /// As level files name it: x and y as two hexadecimal digits each, like "0A03".
  std::string GetId() const;
  static std::optional<CrossCell> FromId(std::string_view id);

  CrossCell GetNeighbor(CrossDirection direction, int steps = 1) const;

  auto operator<=>(const CrossCell&) const = default;
};
