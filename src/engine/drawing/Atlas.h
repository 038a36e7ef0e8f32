#pragma once

#include <memory>

#include "engine/drawing/Texture.h"

/// Small pictures share large textures, so that what stands together on the screen is drawn in one go.
namespace Atlas {

/// A place in the atlas is for good; a large picture has a texture of its own, which can be given up.
bool Takes(const Bitmap& picture);

struct Place {
  std::shared_ptr<const Texture> texture;
  int x, y;
};

/// Copies a picture to a free place. A texture goes with the last picture that uses it.
Place Add(const Bitmap& picture);

}  // namespace Atlas
