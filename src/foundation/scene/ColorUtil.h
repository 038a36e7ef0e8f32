#pragma once

#include <string>
#include <string_view>

#include "engine/core/Geometry.h"

/// Colours as six hexadecimal digits, without "#" and without alpha: "FF0000".
namespace ColorUtil {

std::string ColorToHex(Color32 color);
/// Reads the first six characters; throws a std::invalid_argument when they are no such digits.
Color HexToColor(std::string_view hex);

}  // namespace ColorUtil
