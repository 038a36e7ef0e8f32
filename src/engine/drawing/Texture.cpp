#include "engine/drawing/Texture.h"

#include <stdexcept>

Texture::Texture(int width, int height) : m_width(width), m_height(height) {}

Texture::Texture(Bitmap whole) : Texture(whole.width, whole.height) {
  Write(0, 0, std::move(whole));
}

void Texture::Write(int x, int y, Bitmap part) {
  if (x < 0 || y < 0 || x + part.width > m_width || y + part.height > m_height ||
      part.pixels.size() != size_t(part.width) * part.height)
    throw std::logic_error("a part does not fit its texture");
  m_patches.push_back({x, y, std::move(part)});
}
