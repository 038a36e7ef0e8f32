#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"

class Typeface;

/// A typeface by name: a document in data/fonts that says where the machine has it. Characters that it lacks
/// come from the fallback fonts, in their order.
class Font : public Asset {
 public:
  std::string file;
  std::string face;                              ///< in a file that holds several
  std::shared_ptr<Font> bold;                    ///< for <b>; none when this one is bold itself
  std::vector<std::shared_ptr<Font>> fallbacks;  ///< of its own, after those that the language wants

  static std::shared_ptr<Font> Load(std::string_view name);
  /// Opened when it is first needed; none when it is missing on this machine.
  const Typeface* GetTypeface() const;

  BOOST_DESCRIBE_CLASS(Font, (Asset), (file, face, bold, fallbacks), (), ())

 private:
  mutable std::shared_ptr<const Typeface> m_typeface;
  mutable bool m_opened = false;
};

namespace Fonts {

/// Emptied and filled at run time, as the language wants it. Labels that are shown follow.
void ClearFallbacks();
void AddFallback(std::shared_ptr<Font> font);
const std::vector<std::shared_ptr<Font>>& Fallbacks();
Event<>& FallbacksChanged();

}  // namespace Fonts
