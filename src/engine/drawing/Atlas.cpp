#include "engine/drawing/Atlas.h"

#include <algorithm>
#include <array>
#include <bitset>
#include <optional>

namespace Atlas {

namespace {

constexpr int SIDE = 2048;  // pixels of a page
/// Pages are given out in squares of this many pixels, so that their reduced versions mix no two pictures.
constexpr int CELL = 1 << Texture::REDUCTIONS;
constexpr int CELLS = SIDE / CELL;
/// Around each picture, its edge pixels repeated: smooth sampling reaches beyond the edge.
constexpr int BORDER = CELL / 2;

constexpr size_t MOST_LARGE_PIXELS = 9 << 20;  // beyond these, large pictures that nobody holds go

struct Cells {
  int column = 0, row = 0, columns = 0, rows = 0;
};

/// A texture that many pictures share, and which of its cells they take.
class Page {
 public:
  const std::shared_ptr<Texture> texture = std::make_shared<Texture>(SIDE, SIDE);

  /// Letters and other crumbs fill it from the bottom and the rest from the top, so that the gaps of the one
  /// kind are of use to the next of that kind.
  std::optional<Cells> FindRoom(int columns, int rows) const {
    constexpr int CRUMB = 64;  // cells
    const int lastRow = CELLS - rows;
    for (int step = 0; step <= lastRow; ++step) {
      const int row = columns * rows <= CRUMB ? lastRow - step : step;
      if (const auto column = FindColumn(row, columns, rows)) return Cells{*column, row, columns, rows};
    }
    return std::nullopt;
  }

  void Flip(const Cells& cells) {
    const Row columns = Row().set() >> (CELLS - cells.columns) << cells.column;
    for (int row = cells.row; row < cells.row + cells.rows; ++row) m_taken[row] ^= columns;
  }

 private:
  using Row = std::bitset<CELLS>;

  std::optional<int> FindColumn(int row, int columns, int rows) const {
    Row free = ~m_taken[row];
    for (int below = 1; below < rows && free.any(); ++below) free &= ~m_taken[row + below];
    // Each round leaves the columns at which a run of free ones begins that is up to twice as long.
    for (int run = 1; run < columns && free.any(); run *= 2) free &= free >> std::min(run, columns - run);
    if (free.none()) return std::nullopt;
    int column = 0;
    while (!free[column]) ++column;
    return column;
  }

  std::array<Row, CELLS> m_taken;
};

}  // namespace

struct Place {
  std::shared_ptr<const Texture> texture;
  Rect uv{0, 0, 1, 1};
  uint64_t lastUse = 0;
  std::shared_ptr<Page> page;  // none for a large picture
  Cells cells;

  ~Place() {
    if (!page) return;
    page->Flip(cells);
    page->texture->Withdraw(cells.column * CELL, cells.row * CELL);
  }
};

namespace {

using Places = std::vector<std::shared_ptr<Place>>;

// They stay until the end: their textures need the renderer.
Places &g_small = *new Places, &g_large = *new Places;
std::vector<std::weak_ptr<Page>> g_pages;  // a page goes with its last picture
uint64_t g_uses = 0;

/// Moves those that nobody holds to the end, the one that was used longest ago last, and counts them.
size_t SortOut(Places& places) {
  const auto idle = std::ranges::partition(places, [](const auto& place) { return place.use_count() > 1; });
  for (auto held = places.begin(); held != idle.begin(); ++held) (*held)->lastUse = g_uses;
  std::ranges::sort(idle, std::greater(), [](const auto& place) { return place->lastUse; });
  return idle.size();
}

// --- large pictures

bool IsLarge(int width, int height) {
  constexpr int LONGEST_SIDE = 512, MOST_PIXELS = 300 * 300;
  return std::max(width, height) > LONGEST_SIDE || width * height > MOST_PIXELS;
}

size_t PixelsOf(const Texture& texture) {
  return size_t(texture.Width()) * texture.Height();
}

std::shared_ptr<Place> PlaceAlone(std::shared_ptr<const Texture> texture) {
  size_t pixels = PixelsOf(*texture);
  for (const auto& place : g_large) pixels += PixelsOf(*place->texture);
  for (size_t idle = SortOut(g_large); idle > 0 && pixels > MOST_LARGE_PIXELS; --idle) {
    pixels -= PixelsOf(*g_large.back()->texture);
    g_large.pop_back();
  }
  const auto& place = g_large.emplace_back(std::make_shared<Place>());
  place->texture = std::move(texture);
  return place;
}

// --- small ones

/// With the border, and on to the end of its last cells.
Bitmap FillCells(const Bitmap& picture) {
  const auto toCells = [](int length) { return (length + 2 * BORDER + CELL - 1) / CELL * CELL; };
  Bitmap filled{toCells(picture.width), toCells(picture.height), {}};
  auto& pixels = filled.pixels;
  pixels.reserve(size_t(filled.width) * filled.height);
  for (int y = -BORDER; y < filled.height - BORDER; ++y) {
    const auto row = picture.pixels.begin() + std::clamp(y, 0, picture.height - 1) * picture.width;
    pixels.insert(pixels.end(), BORDER, row[0]);
    pixels.insert(pixels.end(), row, row + picture.width);
    pixels.insert(pixels.end(), filled.width - picture.width - BORDER, row[picture.width - 1]);
  }
  return filled;
}

struct Room {
  std::shared_ptr<Page> page;
  Cells cells;
};

std::optional<Room> FindRoom(int columns, int rows) {
  std::erase_if(g_pages, [](const auto& page) { return page.expired(); });
  for (const auto& page : g_pages)
    if (const auto cells = page.lock()->FindRoom(columns, rows)) return Room{page.lock(), *cells};
  return std::nullopt;
}

/// A new page only when all that is on the others is held.
Room MakeRoom(int columns, int rows) {
  while (true) {
    if (const auto room = FindRoom(columns, rows)) return *room;
    const size_t idle = SortOut(g_small);
    if (idle == 0) break;
    g_small.resize(g_small.size() - (idle + 2) / 3);  // many at once: each search takes its time
  }
  const auto page = std::make_shared<Page>();
  g_pages.push_back(page);
  return {page, *page->FindRoom(columns, rows)};
}

std::shared_ptr<Place> PlaceOnPage(const Bitmap& picture) {
  Bitmap filled = FillCells(picture);
  const auto [page, cells] = MakeRoom(filled.width / CELL, filled.height / CELL);
  const int x = cells.column * CELL, y = cells.row * CELL;
  page->Flip(cells);
  page->texture->Write(x, y, std::move(filled));

  constexpr float TEXEL = 1.f / SIDE;
  const auto& place = g_small.emplace_back(std::make_shared<Place>());
  place->texture = page->texture;
  place->uv = {(x + BORDER) * TEXEL, (y + BORDER) * TEXEL, picture.width * TEXEL, picture.height * TEXEL};
  place->page = page;
  place->cells = cells;
  return place;
}

}  // namespace

Ticket::Ticket(const std::shared_ptr<Place>& place) : m_place(place), m_uv(place->uv) {
  place->lastUse = ++g_uses;
}

std::shared_ptr<const Texture> Ticket::GetTexture() const {
  const auto place = m_place.lock();
  if (!place) return nullptr;
  place->lastUse = ++g_uses;
  return {place, place->texture.get()};
}

Ticket Add(Bitmap picture) {
  if (!IsLarge(picture.width, picture.height)) return Ticket(PlaceOnPage(picture));
  return Ticket(PlaceAlone(std::make_shared<Texture>(std::move(picture))));
}

Ticket Add(int width, int height, std::function<Bitmap()> make) {
  if (!IsLarge(width, height)) return Add(make());
  return Ticket(PlaceAlone(std::make_shared<Texture>(width, height, std::async(std::move(make)))));
}

}  // namespace Atlas
