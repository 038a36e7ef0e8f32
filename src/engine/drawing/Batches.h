#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/drawing/Graphic.h"

/// Triangles that wait to be drawn, gathered by texture. A piece joins an earlier batch when nothing drawn in
/// between lies under it: the picture is the same, and a grid with two kinds of cells is two batches.
class Batches {
 public:
  struct Batch {
    std::shared_ptr<Texture> texture;  ///< none for plain colour
    std::vector<Vertex> vertices;
    std::vector<int> indices;
  };

  void SetScreenSize(Vector2 size);
  /// The batch for a piece that covers this area of the screen. Not while it is full.
  Batch& For(const std::shared_ptr<Texture>& texture, const Rect& area);
  bool IsFull() const { return m_count == m_batches.size(); }

  std::span<const Batch> GetAll() const { return {m_batches.data(), m_count}; }  ///< in the order of drawing
  void Clear();                                                                  ///< keeps its memory

 private:
  static constexpr int SIDE = 64;  // tiles across and down the screen

  struct Tiles {
    int left = SIDE, right = 0, top = SIDE, bottom = 0;  // up to, but without, the right and the bottom one
  };
  Tiles TilesOf(const Rect& area) const;
  void Cover(const Tiles& tiles, uint8_t batch);

  std::array<Batch, UINT8_MAX> m_batches;
  size_t m_count = 0;
  Vector2 m_tilesPerPixel;
  std::array<std::array<uint8_t, SIDE>, SIDE> m_topmost{};  // the last batch that draws on each tile
  Tiles m_covered;
};
