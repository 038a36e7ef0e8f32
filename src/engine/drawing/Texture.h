#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

/// Pixels in memory: premultiplied, with the bytes R, G, B, A, rows from the top.
struct Bitmap {
  int width = 0, height = 0;
  std::vector<uint32_t> pixels;
};

/// Pixels on their way to the screen. Once the driver has them, the game keeps no copy.
class Texture {
 public:
  Texture(int width, int height);  ///< transparent, to be written to
  explicit Texture(Bitmap whole);
  Texture(const Texture&) = delete;

  int Width() const { return m_width; }
  int Height() const { return m_height; }
  /// Replaces a part; atlases grow this way.
  void Write(int x, int y, Bitmap part);

  // For the renderer, which makes its own texture at the first drawing and follows the changes.
  struct Patch {
    int x, y;
    Bitmap bitmap;
  };
  std::vector<Patch> TakePatches() const { return std::exchange(m_patches, {}); }
  mutable std::shared_ptr<void> handle;

 private:
  int m_width, m_height;
  mutable std::vector<Patch> m_patches;
};
