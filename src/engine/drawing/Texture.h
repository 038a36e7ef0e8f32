#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

/// Pixels in memory: premultiplied, with the bytes R, G, B, A, rows from the top.
struct Bitmap {
  int width = 0, height = 0;
  std::vector<uint32_t> pixels;

  Bitmap Halved() const;  ///< each pixel the mean of four
};

/// Pixels on their way to the screen. Once the driver has them, the game keeps no copy.
class Texture {
 public:
  /// How many ever halved versions of a picture the driver gets as well: much reduced, it would flicker and
  /// fray.
  static constexpr int REDUCTIONS = 3;
  static int ReductionsOf(int width, int height);  ///< fewer of the tiniest
  /// The picture and those versions. That takes a few milliseconds for a large one.
  static std::vector<Bitmap> Reduce(Bitmap picture);

  Texture(int width, int height);  ///< to be written to; nothing else of it may be drawn
  Texture(const Texture&) = delete;

  int Width() const { return m_width; }
  int Height() const { return m_height; }
  /// Replaces a part, whose place and size must bear being halved as often; the atlas grows this way.
  void Write(int x, int y, std::vector<Bitmap> versions);
  void Withdraw(int x, int y);  ///< what was written there and has not reached the driver

  // For the renderer, which makes its own texture at the first drawing and follows the changes.
  struct Patch {
    int x, y;
    std::vector<Bitmap> versions;
    int rowsDone = 0;  // from the top
  };
  std::vector<Patch> patches;  // the oldest first
  std::shared_ptr<void> handle;

 private:
  int m_width, m_height;
};
