#include "engine/drawing/Atlas.h"

#include <algorithm>
#include <array>
#include <bitset>
#include <optional>

#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Texture.h"

namespace Atlas {

namespace {

/// Pixels of a page. Home, its pages and a level take three quarters of one: whatever is on a second page
/// breaks up the batches.
constexpr int WIDTH = 2048, HEIGHT = 4096;
/// Pages are given out in squares of this many pixels, so that their reduced versions mix no two pictures.
constexpr int CELL = 1 << Texture::REDUCTIONS;
constexpr int COLUMNS = WIDTH / CELL, ROWS = HEIGHT / CELL;
/// Around each picture, its edge pixels repeated: smooth sampling reaches beyond the edge.
constexpr int BORDER = CELL / 2;

/// Beyond these, large pictures that nobody holds go. Home, its pages and a level take nearly as many: with
/// less room, each way home would decode them anew.
constexpr size_t MOST_LARGE_PIXELS = 23 << 20;

struct Cells {
  int column = 0, row = 0, columns = 0, rows = 0;
};

/// A texture that many pictures share, and which of its cells they take.
class Page {
 public:
  const std::shared_ptr<Texture> texture = std::make_shared<Texture>(WIDTH, HEIGHT);

  /// Letters and other crumbs fill it from the bottom and the rest from the top, so that the gaps of the one
  /// kind are of use to the next of that kind.
  std::optional<Cells> FindRoom(int columns, int rows) const {
    constexpr int CRUMB = 64;  // cells
    const int lastRow = ROWS - rows;
    for (int step = 0; step <= lastRow; ++step) {
      const int row = columns * rows <= CRUMB ? lastRow - step : step;
      if (const auto column = FindColumn(row, columns, rows)) return Cells{*column, row, columns, rows};
    }
    return std::nullopt;
  }

  void Flip(const Cells& cells) {
    const Row columns = Row().set() >> (COLUMNS - cells.columns) << cells.column;
    for (int row = cells.row; row < cells.row + cells.rows; ++row) m_taken[row] ^= columns;
  }

 private:
  using Row = std::bitset<COLUMNS>;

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

  std::array<Row, ROWS> m_taken;
};

}  // namespace

struct Place {
  Picture picture;
  uint64_t lastUse = 0;
  std::shared_ptr<Page> page;  // none for a large picture, which has all of its texture
  Cells cells;
  Job<std::vector<Bitmap>> coming;  // until somebody needs it

  int Width() const { return page ? cells.columns * CELL : picture.texture->Width(); }
  int Height() const { return page ? cells.rows * CELL : picture.texture->Height(); }
  void Write(std::vector<Bitmap> versions) const {
    picture.texture->Write(cells.column * CELL, cells.row * CELL, std::move(versions));
  }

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

int g_lastHandOver = -2;  // the frame
bool g_isDriverBehind = false;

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

std::shared_ptr<Place> PlaceAlone(int width, int height) {
  const auto pixelsOf = [](const Place& place) { return size_t(place.Width()) * place.Height(); };
  size_t pixels = size_t(width) * height;
  for (const auto& place : g_large) pixels += pixelsOf(*place);
  for (size_t idle = SortOut(g_large); idle > 0 && pixels > MOST_LARGE_PIXELS; --idle) {
    pixels -= pixelsOf(*g_large.back());
    g_large.pop_back();
  }
  const auto& place = g_large.emplace_back(std::make_shared<Place>());
  place->picture.texture = std::make_shared<Texture>(width, height);
  return place;
}

// --- small ones

int CellsFor(int length) {
  return (length + 2 * BORDER + CELL - 1) / CELL;
}

/// With the border, and on to the end of its last cells.
Bitmap FillCells(const Bitmap& picture) {
  Bitmap filled{CellsFor(picture.width) * CELL, CellsFor(picture.height) * CELL, {}};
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

std::shared_ptr<Place> PlaceOnPage(int width, int height) {
  const auto [page, cells] = MakeRoom(CellsFor(width), CellsFor(height));
  page->Flip(cells);

  constexpr float ACROSS = 1.f / WIDTH, DOWN = 1.f / HEIGHT;
  const auto& place = g_small.emplace_back(std::make_shared<Place>());
  place->picture = {page->texture,
                    {(cells.column * CELL + BORDER) * ACROSS, (cells.row * CELL + BORDER) * DOWN,
                     width * ACROSS, height * DOWN}};
  place->page = page;
  place->cells = cells;
  return place;
}

std::shared_ptr<Place> PlaceFor(int width, int height) {
  const auto place = IsLarge(width, height) ? PlaceAlone(width, height) : PlaceOnPage(width, height);
  place->lastUse = ++g_uses;
  return place;
}

void Await(Place& place) {
  if (!place.coming) return;
  try {
    place.Write(place.coming.Take());
  } catch (const std::exception& error) {
    Log::Error(error.what());
    const int width = place.Width(), height = place.Height();
    place.Write(Texture::Reduce({width, height, std::vector<uint32_t>(size_t(width) * height)}));
  }
}

}  // namespace

bool Ticket::Renew() const {
  const auto place = m_place.lock();
  if (place) place->lastUse = ++g_uses;
  return place != nullptr;
}

Picture Ticket::GetPicture() const {
  if (!Renew()) return {};
  const auto place = m_place.lock();
  Await(*place);
  return {{place, place->picture.texture.get()}, place->picture.uv};
}

Ticket Add(Bitmap picture) {
  const auto place = PlaceFor(picture.width, picture.height);
  place->Write(Texture::Reduce(place->page ? FillCells(picture) : std::move(picture)));
  return Ticket(place);
}

Ticket Add(int width, int height, std::function<Bitmap()> make) {
  const auto place = PlaceFor(width, height);
  place->coming = Background::Run([make = std::move(make), onPage = place->page != nullptr] {
    return Texture::Reduce(onPage ? FillCells(make()) : make());
  });
  return Ticket(place);
}

void HandOver() {
  if (!Background::HasWorkers()) return;  // who shows a picture makes it
  constexpr size_t PIXELS = 500'000;
  size_t pixels = 0;
  const auto leavesTime = [&](const auto& place) {
    if (place->coming && !place->coming.IsReady()) return true;
    Await(*place);
    pixels += Renderer::Upload(*place->picture.texture, PIXELS - pixels);
    return pixels < PIXELS;
  };
  g_isDriverBehind = !std::ranges::all_of(g_small, leavesTime) || !std::ranges::all_of(g_large, leavesTime);
  g_lastHandOver = Clock::Frame();
}

bool IsReady() {
  const bool isHandedOver = Clock::Frame() <= g_lastHandOver + 1;  // not where nobody draws
  const auto isReady = [&](const auto& place) {
    return !place->coming || (!isHandedOver && place->coming.IsReady());
  };
  return !(isHandedOver && g_isDriverBehind) && std::ranges::all_of(g_small, isReady) &&
         std::ranges::all_of(g_large, isReady);
}

}  // namespace Atlas
