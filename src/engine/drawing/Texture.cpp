/*
 * Builds the reduced versions of a picture and queues them as patches on a texture until they
 * reach the driver. Reduce halves each version from the one before, and Write appends the whole
 * stack, so patches lie in the order they were written.
 */
#include "engine/drawing/Texture.h"

#include <algorithm>
#include <bit>
#include <stdexcept>

Bitmap Bitmap::Halved() const {
  constexpr uint32_t EVERY_OTHER = 0x00ff00ff, HALF = 0x00020002;  // two channels at a time
  Bitmap half{std::max(width / 2, 1), std::max(height / 2, 1), {}};
  half.pixels.resize(size_t(half.width) * half.height);
  // A side of one pixel has no neighbour, so offset 0 counts that pixel twice instead of reading
  // past the end.
  const int right = width > 1 ? 1 : 0, below = height > 1 ? width : 0;
  for (int y = 0; y < half.height; ++y) {
    const uint32_t* from = &pixels[size_t(2 * y) * width];
    for (int x = 0; x < half.width; ++x, from += 2) {
      const auto mean = [&](int shift) {
        const auto part = [&](int at) { return from[at] >> shift & EVERY_OTHER; };
        // Four bytes and the 2 for rounding make at most 1022, which fits a channel's 16 bits; the
        // mask then drops bits that the division moved down from the channel above.
        return ((part(0) + part(right) + part(below) + part(below + right) + HALF) / 4 & EVERY_OTHER)
               << shift;
      };
      half.pixels[size_t(y) * half.width + x] = mean(0) | mean(8);
    }
  }
  return half;
}

Texture::Texture(int width, int height) : m_width(width), m_height(height) {}

int Texture::ReductionsOf(int width, int height) {
  // A longest side of 4 has a bit width of 3, hence 2 reductions: 4, 2, 1.
  return std::min<int>(REDUCTIONS, std::bit_width(unsigned(std::max(width, height))) - 1);
}

std::vector<Bitmap> Texture::Reduce(Bitmap picture) {
  const int reductions = ReductionsOf(picture.width, picture.height);
  std::vector<Bitmap> versions;
  versions.push_back(std::move(picture));  // in braces it would be copied
  while (int(versions.size()) <= reductions) versions.push_back(versions.back().Halved());
  return versions;
}

void Texture::Write(int x, int y, std::vector<Bitmap> versions) {
  const Bitmap& part = versions.at(0);
  if (x < 0 || y < 0 || x + part.width > m_width || y + part.height > m_height ||
      part.pixels.size() != size_t(part.width) * part.height)
    throw std::logic_error("a part does not fit its texture");
  patches.push_back({x, y, std::move(versions)});
}

void Texture::Withdraw(int x, int y) {
  std::erase_if(patches, [&](const Patch& patch) { return patch.x == x && patch.y == y; });
}
