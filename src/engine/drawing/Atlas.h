#pragma once

#include <memory>
#include <span>

#include "engine/drawing/Sprite.h"

/// Small pictures share large textures, so that what stands together on the screen is drawn in one go.
namespace Atlas {

constexpr int LARGEST = 512;  ///< pixels a side; a bigger picture has a texture of its own

struct Place {
  std::shared_ptr<const Texture> texture;
  int x, y;
};

/// Copies a picture to a free place. A texture goes with the last picture that uses it.
Place Add(int width, int height, std::span<const uint32_t> pixels);

}  // namespace Atlas
