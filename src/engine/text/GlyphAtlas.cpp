/*
 * Finds the picture of a glyph in the shared atlas and draws it there when it is missing. Find
 * turns the look into a whole-number Key and looks up its Entry; when the ticket is no longer
 * valid, Draw makes the picture anew from the key alone.
 */
#include "engine/text/GlyphAtlas.h"

#include <unordered_map>

#include "engine/drawing/Texture.h"
#include "engine/text/Typeface.h"

namespace GlyphAtlas {

namespace {

constexpr int BORDER = 1;  // transparent pixels around a glyph that are drawn with it
constexpr int LONGEST_SIDE = 1024;

/// Look in whole numbers, as a key.
struct Key {
  uint32_t typeface, glyph;
  uint16_t size, outline, shift;  // 64ths of a pixel

  bool operator==(const Key&) const = default;
  struct Hash {
    size_t operator()(const Key& key) const {
      const uint64_t what = uint64_t(key.typeface) << 32 | key.glyph;
      // The three 16-bit parts lie side by side and do not overlap.
      const uint64_t how = uint64_t(key.size) << 32 | uint64_t(key.outline) << 16 | key.shift;
      return std::hash<uint64_t>()(what * 0x9e3779b97f4a7c15 ^ how);
    }
  };
};

struct Entry {
  Atlas::Ticket ticket;
  Rect place;
};
std::unordered_map<Key, Entry, Key::Hash> g_entries;

/// Whenever they have doubled.
void ForgetLostEntries() {
  static size_t most = 1000;
  if (g_entries.size() < most) return;
  std::erase_if(g_entries, [](const auto& entry) { return !entry.second.ticket.IsValid(); });
  // With 700 of 1000 left, the next sweep comes at 1400; with 300 left, at 1000 again.
  most = std::max(most, 2 * g_entries.size());
}

Entry Draw(const Typeface& typeface, const Key& key) {
  const Typeface::Picture drawn =
      typeface.Draw(key.glyph, key.size / 64.f, key.outline / 64.f, key.shift / 64.f);
  const int width = drawn.width + 2 * BORDER, height = drawn.height + 2 * BORDER;
  if (drawn.coverage.empty() || std::max(width, height) > LONGEST_SIDE) return {};

  std::vector<uint32_t> pixels(size_t(width) * height);
  for (int y = 0; y < drawn.height; ++y)
    for (int x = 0; x < drawn.width; ++x)
      pixels[(y + BORDER) * width + x + BORDER] = drawn.coverage[y * drawn.width + x] * 0x01010101u;

  // With left 2, top 10 and a size of 8 by 12, the place is (1, -3) and 10 by 14.
  return {
      Atlas::Add({width, height, std::move(pixels)}),
      {float(drawn.left - BORDER), float(drawn.top - drawn.height - BORDER), float(width), float(height)}};
}

uint16_t To64ths(float pixels) {
  // 12.5 pixels become 800; the clamp keeps larger values from wrapping around.
  return uint16_t(std::lround(std::clamp(pixels * 64, 0.f, 65535.f)));
}

}  // namespace

Picture Find(const Typeface& typeface, const Look& look) {
  // Before the reference is taken, since it may erase entries.
  ForgetLostEntries();
  const Key key{typeface.Id(), look.glyph, To64ths(look.size), To64ths(look.outline), To64ths(look.shift)};
  Entry& entry = g_entries[key];
  if (!entry.ticket.IsValid()) entry = Draw(typeface, key);
  return {entry.ticket.GetPicture(), entry.place};
}

}  // namespace GlyphAtlas
