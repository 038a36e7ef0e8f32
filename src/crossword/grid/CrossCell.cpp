/*
 * Converts cells to and from their four-digit names and steps from one cell to another.
 */
#include "crossword/grid/CrossCell.h"

#include <fmt/core.h>

#include <charconv>

std::string CrossCell::GetId() const {
  return fmt::format("{:02X}{:02X}", x, y);
}

std::optional<CrossCell> CrossCell::FromId(std::string_view id) {
  int digits = 0;
  std::from_chars(id.data(), id.data() + id.size(), digits, 16);
  const CrossCell cell{digits / 0x100, digits % 0x100};
  // Writing the cell back catches unreadable, short and lowercase ids. "0A03" becomes 2563, thus x
  // 10 and y 3, and passes; "0a03" or "A03" comes back differently.
  if (digits < 0 || cell.GetId() != id) return std::nullopt;
  return cell;
}

CrossCell CrossCell::GetNeighbor(CrossDirection direction, int steps) const {
  switch (direction) {
    case CrossDirection::Left:
      return {x - steps, y};
    case CrossDirection::Up:
      return {x, y - steps};
    case CrossDirection::Right:
      return {x + steps, y};
    case CrossDirection::Down:
      return {x, y + steps};
    default:
      return {-1, -1};  // no direction leads off the grid
  }
}
