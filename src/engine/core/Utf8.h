#pragma once

#include <string>
#include <string_view>

/// Texts are UTF-8; these work on their characters.
namespace Utf8 {

std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);
/// Code points, so that texts can be cut and counted between characters.
std::u32string ToCodePoints(std::string_view text);  ///< malformed bytes become U+FFFD
std::string FromCodePoints(std::u32string_view text);

}  // namespace Utf8
