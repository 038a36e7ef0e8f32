#pragma once

#include <cstdint>
#include <future>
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
  /// How many ever halved versions the driver gets as well: pictures much reduced would flicker and fray.
  static constexpr int REDUCTIONS = 3;

  Texture(int width, int height);  ///< to be written to; nothing else of it may be drawn
  explicit Texture(Bitmap whole);
  /// Of a picture that another thread is making. If that throws, it is transparent, with an error in the log.
  Texture(int width, int height, std::future<Bitmap> whole);
  Texture(const Texture&) = delete;

  int Width() const { return m_width; }
  int Height() const { return m_height; }
  /// Replaces a part, whose place and size must bear being halved as often; the atlas grows this way.
  void Write(int x, int y, Bitmap part);
  void Withdraw(int x, int y);  ///< what was written there and has not reached the driver

  // For the renderer, which makes its own texture at the first drawing and follows the changes.
  struct Patch {
    int x, y;
    Bitmap bitmap;
  };
  void AwaitPicture() const;
  std::vector<Patch> TakePatches() const;  ///< awaits it first
  mutable std::shared_ptr<void> handle;

 private:
  int m_width, m_height;
  mutable std::future<Bitmap> m_coming;
  mutable std::vector<Patch> m_patches;
};
