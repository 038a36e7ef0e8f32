#pragma once

#include "engine/Asset.h"

/// A typeface. Characters that it lacks come from the fallback fonts, in their order.
class Font : public Asset {
 public:
  std::string file;

  static std::shared_ptr<Font> Load(std::string_view name);

  BOOST_DESCRIBE_CLASS(Font, (Asset), (), (), ())
};

namespace Fonts {

/// Emptied and filled at run time, as the language wants it. Labels that are shown follow.
void ClearFallbacks();
void AddFallback(std::shared_ptr<Font> font);
const std::vector<std::shared_ptr<Font>>& Fallbacks();

/// Upper case of UTF-8 text.
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);
/// Code points, so that texts can be cut and counted between characters.
std::u32string ToCodePoints(std::string_view text);  ///< malformed bytes become U+FFFD
std::string FromCodePoints(std::u32string_view text);

}  // namespace Fonts
