#pragma once

#include <gmock/gmock.h>

#include <bit>

#include "engine/drawing/Graphic.h"
#include "engine/drawing/Texture.h"
#include "engine/system/Files.h"
#include "stage/TempFolder.h"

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

/// What the screen shows now, as a sprite.
inline std::shared_ptr<Sprite> SpriteOfScreen() {
  const TempFolder folder;
  Drawing::SavePicture(folder.path + "/Screen.png");
  return Sprite::FromPicture(*Files::Read(folder.path + "/Screen.png"), "Screen");
}

/// Drivers round differently.
MATCHER_P(Looks, name, "") {
  const Color32 wanted = ParseColor(name).value();
  *result_listener << "which is " << int(arg.r) << ' ' << int(arg.g) << ' ' << int(arg.b);
  return std::max({std::abs(arg.r - wanted.r), std::abs(arg.g - wanted.g), std::abs(arg.b - wanted.b)}) <= 6;
}
