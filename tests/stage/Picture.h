#pragma once

#include <gmock/gmock.h>

#include <bit>

#include "engine/drawing/Graphic.h"

/// The screen as it is now, for tests that look at pixels.
///
///   EXPECT_THAT(Picture().At(50, 50), Looks("#ff0000"));
class Picture {
 public:
  /// From the lower left corner, as everything else.
  Color32 At(int x, int y) const {
    const size_t row = m_screen.height - 1 - y;
    return std::bit_cast<Color32>(m_screen.pixels.at(row * m_screen.width + x));
  }

 private:
  Bitmap m_screen = Drawing::TakePicture();
};

/// Drivers round differently.
MATCHER_P(Looks, name, "") {
  const Color32 wanted = ParseColor(name).value();
  *result_listener << "which is " << int(arg.r) << ' ' << int(arg.g) << ' ' << int(arg.b);
  return std::max({std::abs(arg.r - wanted.r), std::abs(arg.g - wanted.g), std::abs(arg.b - wanted.b)}) <= 6;
}
