#include "engine/text/GlyphAtlas.h"

#include <deque>
#include <unordered_map>

#include "engine/text/Typeface.h"

namespace GlyphAtlas {

namespace {

constexpr int PAGE_SIZE = 1024;
constexpr size_t MOST_PAGES = 4;
constexpr int BORDER = 1;  // transparent pixels around a glyph that are drawn with it
constexpr int GAP = 2;     // between pictures, so that reduced copies of the page don't mix them

/// Look in whole numbers, as a key.
struct Key {
  uint32_t typeface, glyph;
  uint16_t size, outline, shift;  // 64ths of a pixel

  bool operator==(const Key&) const = default;
  struct Hash {
    size_t operator()(const Key& key) const {
      const uint64_t what = uint64_t(key.typeface) << 32 | key.glyph;
      const uint64_t how = uint64_t(key.size) << 32 | uint64_t(key.outline) << 16 | key.shift;
      return std::hash<uint64_t>()(what * 0x9e3779b97f4a7c15 ^ how);
    }
  };
};

/// A texture that fills up in rows.
struct Page {
  std::shared_ptr<Texture> texture = std::make_shared<Texture>(PAGE_SIZE, PAGE_SIZE);
  int x = 0, y = 0, rowHeight = 0;
  std::unordered_map<Key, Picture, Key::Hash> pictures;

  bool MakeRoom(int width, int height) {
    if (x + width > PAGE_SIZE) {
      x = 0;
      y += std::exchange(rowHeight, 0);
    }
    return y + height <= PAGE_SIZE;
  }
};

/// They stay until the end: their textures need the renderer.
std::deque<Page>& g_pages = *new std::deque<Page>;

/// The page with room for a picture of this size. The oldest one is given up when there are too many; labels
/// that show it keep its texture alive.
Page& PageFor(int width, int height) {
  if (g_pages.empty() || !g_pages.back().MakeRoom(width, height)) {
    if (g_pages.size() == MOST_PAGES) g_pages.pop_front();
    g_pages.emplace_back();
  }
  return g_pages.back();
}

Picture Add(const Typeface& typeface, const Key& key) {
  const Typeface::Picture drawn =
      typeface.Draw(key.glyph, key.size / 64.f, key.outline / 64.f, key.shift / 64.f);
  const int width = drawn.width + 2 * BORDER, height = drawn.height + 2 * BORDER;
  if (drawn.coverage.empty() || width > PAGE_SIZE || height > PAGE_SIZE) return {};

  std::vector<uint32_t> pixels(size_t(width) * height);
  for (int y = 0; y < drawn.height; ++y)
    for (int x = 0; x < drawn.width; ++x)
      pixels[(y + BORDER) * width + x + BORDER] = drawn.coverage[y * drawn.width + x] * 0x01010101u;

  Page& page = PageFor(width, height);
  page.texture->Write(page.x, page.y, {width, height, std::move(pixels)});
  constexpr float TEXEL = 1.f / PAGE_SIZE;
  const Picture picture{
      page.texture,
      {page.x * TEXEL, page.y * TEXEL, width * TEXEL, height * TEXEL},
      {float(drawn.left - BORDER), float(drawn.top - drawn.height - BORDER), float(width), float(height)}};
  page.x += width + GAP;
  page.rowHeight = std::max(page.rowHeight, height + GAP);
  page.pictures.emplace(key, picture);
  return picture;
}

uint16_t To64ths(float pixels) {
  return uint16_t(std::lround(std::clamp(pixels * 64, 0.f, 65535.f)));
}

}  // namespace

Picture Find(const Typeface& typeface, const Look& look) {
  const Key key{typeface.Id(), look.glyph, To64ths(look.size), To64ths(look.outline), To64ths(look.shift)};
  for (const Page& page : g_pages)
    if (const auto it = page.pictures.find(key); it != page.pictures.end()) return it->second;
  return Add(typeface, key);
}

}  // namespace GlyphAtlas
