/*
 * Finds for each piece the earliest batch that it can join without sliding under something already
 * drawn. A coarse grid remembers the last batch on each tile, so overlap is judged by tiles and
 * not by exact shapes.
 */
#include "engine/drawing/Batches.h"

#include <algorithm>

void Batches::SetScreenSize(Vector2 size) {
  m_tilesPerPixel = {SIDE / std::max(size.x, 1.f), SIDE / std::max(size.y, 1.f)};
}

Batches::Tiles Batches::TilesOf(const Rect& area) const {
  // Places off the screen count as the nearest edge tile, so the indices stay within m_topmost.
  const auto tile = [](float place) { return place > 0 ? int(std::min<float>(place, SIDE - 1)) : 0; };
  return {tile(area.XMin() * m_tilesPerPixel.x), tile(area.XMax() * m_tilesPerPixel.x) + 1,
          tile(area.YMin() * m_tilesPerPixel.y), tile(area.YMax() * m_tilesPerPixel.y) + 1};
}

Batches::Batch& Batches::For(const std::shared_ptr<Texture>& texture, const Rect& area) {
  const Tiles tiles = TilesOf(area);
  // The search begins at the topmost batch under the piece: over batches 0 and 2, it may join 2 or
  // a later one.
  uint8_t place = 0;
  for (int row = tiles.top; row < tiles.bottom; ++row)
    for (int column = tiles.left; column < tiles.right; ++column)
      place = std::max(place, m_topmost[row][column]);

  while (place < m_count && m_batches[place].texture != texture) ++place;
  if (place == m_count) m_batches[m_count++].texture = texture;

  Cover(tiles, place);
  m_covered = {std::min(m_covered.left, tiles.left), std::max(m_covered.right, tiles.right),
               std::min(m_covered.top, tiles.top), std::max(m_covered.bottom, tiles.bottom)};
  return m_batches[place];
}

void Batches::Cover(const Tiles& tiles, uint8_t batch) {
  for (int row = tiles.top; row < tiles.bottom; ++row)
    std::fill_n(m_topmost[row].begin() + tiles.left, tiles.right - tiles.left, batch);
}

void Batches::Clear() {
  for (Batch& batch : std::span(m_batches.data(), m_count)) {
    batch.texture.reset();
    batch.vertices.clear();
    batch.indices.clear();
  }
  m_count = 0;
  // Resets just the tiles covered since the last call. If there were none, the default Tiles are
  // empty and nothing is filled.
  Cover(std::exchange(m_covered, {}), 0);
}
