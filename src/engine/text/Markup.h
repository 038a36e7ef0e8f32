#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"

class Sprite;

/// A stretch of a text in one style, or a sprite that stands in it.
struct TextSpan {
  std::string text;
  float size = 0;  ///< in canvas pixels
  bool bold = false;
  std::optional<Color> color = {};  ///< the label's own when there is none
  std::shared_ptr<Sprite> sprite = {};
};

/// Splits a text at its tags: <color=green>, <color=#rrggbb[aa]>, <size=52>, <size=120%> and <b>, each up to
/// its closing tag, and <sprite=Name>. What is no such tag is text.
std::vector<TextSpan> ReadMarkup(std::string_view text, float size);
