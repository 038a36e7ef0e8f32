#include "engine/drawing/Atlas.h"

#include <algorithm>
#include <optional>

namespace {

constexpr int SIDE = 2048;  // pixels of a page
constexpr int STRIP =
    8;  // places begin at multiples of this, so that reduced copies of a page don't mix them
constexpr int BORDER =
    4;  // around each picture, its edge pixels repeated: smooth sampling reaches beyond the edge

struct Page {
  std::weak_ptr<Texture> texture;
  std::vector<int> taken =
      std::vector<int>(SIDE / STRIP);  // rows that are taken in each column; both in strips
};
std::vector<Page> g_pages;

struct Spot {
  int column = 0, row = 0;
};

/// The uppermost free place.
std::optional<Spot> FindSpot(const Page& page, int columns, int rows) {
  Spot best{0, SIDE / STRIP};
  for (int column = 0; column + columns <= SIDE / STRIP; ++column) {
    const auto first = page.taken.begin() + column;
    const int row = *std::max_element(first, first + columns);
    if (row < best.row) best = {column, row};
  }
  if (best.row + rows > SIDE / STRIP) return std::nullopt;
  return best;
}

Bitmap WithBorder(const Bitmap& picture) {
  const auto& [width, height, pixels] = picture;
  std::vector<uint32_t> bordered;
  bordered.reserve((width + 2 * BORDER) * (height + 2 * BORDER));
  for (int y = -BORDER; y < height + BORDER; ++y)
    for (int x = -BORDER; x < width + BORDER; ++x)
      bordered.push_back(pixels[std::clamp(y, 0, height - 1) * width + std::clamp(x, 0, width - 1)]);
  return {width + 2 * BORDER, height + 2 * BORDER, std::move(bordered)};
}

}  // namespace

bool Atlas::Takes(const Bitmap& picture) {
  constexpr int LONGEST_SIDE = 512, MOST_PIXELS = 300 * 300;
  return std::max(picture.width, picture.height) <= LONGEST_SIDE &&
         picture.width * picture.height <= MOST_PIXELS;
}

Atlas::Place Atlas::Add(const Bitmap& picture) {
  const int outerWidth = picture.width + 2 * BORDER, outerHeight = picture.height + 2 * BORDER;
  const int columns = (outerWidth + STRIP - 1) / STRIP, rows = (outerHeight + STRIP - 1) / STRIP;
  const auto fill = [&](Page& page, Spot spot) -> Place {
    std::fill_n(page.taken.begin() + spot.column, columns, spot.row + rows);
    const auto texture = page.texture.lock();
    const int x = spot.column * STRIP, y = spot.row * STRIP;
    texture->Write(x, y, WithBorder(picture));
    return {texture, x + BORDER, y + BORDER};
  };

  std::erase_if(g_pages, [](const Page& page) { return page.texture.expired(); });
  for (Page& page : g_pages)
    if (const auto spot = FindSpot(page, columns, rows)) return fill(page, *spot);
  const auto texture = std::make_shared<Texture>(SIDE, SIDE);
  return fill(g_pages.emplace_back(Page{texture}), {});
}
