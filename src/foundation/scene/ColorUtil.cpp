/*
 * Converts colours to six upper-case hexadecimal digits and back, leaving alpha out both ways.
 */
#include "foundation/scene/ColorUtil.h"

#include <fmt/core.h>

#include <stdexcept>

std::string ColorUtil::ColorToHex(Color32 color) {
  return fmt::format("{:02X}{:02X}{:02X}", color.r, color.g, color.b);
}

Color ColorUtil::HexToColor(std::string_view hex) {
  // ParseColor gets the "#" put back; "FF000080" is read as "#FF0000".
  if (const auto color = ParseColor('#' + std::string(hex.substr(0, 6)))) return *color;
  throw std::invalid_argument('"' + std::string(hex) + "\" is not a colour in hexadecimal digits.");
}
