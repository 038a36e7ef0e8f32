#pragma once

#include "engine/drawing/Atlas.h"

class Typeface;

/// Pictures of glyphs, drawn once for each size in which they are seen, and kept in the Atlas.
namespace GlyphAtlas {

/// What is seen of a glyph; all lengths in pixels of the screen.
struct Look {
  uint32_t glyph = 0;
  float size = 0;
  float outline = 0;
  float shift = 0;  ///< of its origin to the right, a part of a pixel
};

struct Picture : Atlas::Picture {  ///< without a texture for blanks
  Rect place;  ///< from the glyph's origin, with a transparent border that keeps its edges smooth in motion
};
Picture Find(const Typeface& typeface, const Look& look);

}  // namespace GlyphAtlas
