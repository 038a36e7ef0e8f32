/*
 * Turns the text of a colour into a Color by one of two routes: hexadecimal digits after '#', or a
 * lookup in a fixed table of names. Both build a Color32 from bytes, and text that fits neither
 * gives an empty optional.
 */
#include "engine/core/Geometry.h"

#include <cctype>
#include <charconv>
#include <string>
#include <utility>

std::optional<Color> ParseColor(std::string_view text) {
  if (text.starts_with('#')) {
    const std::string_view digits = text.substr(1);
    unsigned value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    if (error != std::errc() || end != digits.data() + digits.size()) return std::nullopt;
    // Six digits lack alpha, so an opaque one is appended: ff8000 becomes ff8000ff, and both
    // lengths share the layout below.
    if (digits.size() == 6)
      value = value << 8 | 0xff;
    else if (digits.size() != 8)
      return std::nullopt;
    return Color32(uint8_t(value >> 24), uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value));
  }
  static constexpr std::pair<std::string_view, unsigned> NAMES[] = {
      {"black", 0x000000},   {"blue", 0x0000ff},  {"brown", 0xa52a2a},  {"cyan", 0x00ffff},
      {"gray", 0x808080},    {"green", 0x008000}, {"grey", 0x808080},   {"lime", 0x00ff00},
      {"magenta", 0xff00ff}, {"navy", 0x000080},  {"olive", 0x808000},  {"orange", 0xffa500},
      {"purple", 0x800080},  {"red", 0xff0000},   {"silver", 0xc0c0c0}, {"teal", 0x008080},
      {"white", 0xffffff},   {"yellow", 0xffff00}};
  // The table is in lower case, so "Red" has to become "red" first.
  std::string name(text);
  for (char& c : name) c = char(std::tolower(static_cast<unsigned char>(c)));
  for (const auto& [known, value] : NAMES)
    if (name == known) return Color32(uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value));
  return std::nullopt;
}
