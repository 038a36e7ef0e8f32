/*
 * Loads fonts from their documents and keeps the list of fallback fonts, telling listeners
 * whenever it changes.
 */
#include "engine/text/Font.h"

#include "engine/core/Describe.h"
#include "engine/text/Typeface.h"

REGISTER_TYPE(Font)

namespace {

std::shared_ptr<Font> Make(const AssetFile& file) {
  const JsonDocument document(file.read());
  auto font = std::make_shared<Font>();
  ReadMembers(document.Root(), font.get(), TypeOf<Font>());
  return font;
}
const Assets::Registration g_registration("fonts/", Make);

std::vector<std::shared_ptr<Font>> g_fallbacks;

}  // namespace

std::shared_ptr<Font> Font::Load(std::string_view name) {
  return Assets::Require<Font>(name);
}

const Typeface* Font::GetTypeface() const {
  // Marked as opened before the attempt, so that a missing typeface is looked for only once and
  // stays null.
  if (!std::exchange(m_opened, true)) m_typeface = Typeface::Open(file, face);
  return m_typeface.get();
}

namespace Fonts {

const std::vector<std::shared_ptr<Font>>& Fallbacks() {
  return g_fallbacks;
}

Event<>& FallbacksChanged() {
  static Event<> event;
  return event;
}

void ClearFallbacks() {
  // An empty list stays silent, which spares listeners needless work.
  if (g_fallbacks.empty()) return;
  g_fallbacks.clear();
  FallbacksChanged()();
}

void AddFallback(std::shared_ptr<Font> font) {
  if (!font) return;
  g_fallbacks.push_back(std::move(font));
  // Sent for each font: clearing a filled list and adding two sends three events.
  FallbacksChanged()();
}

}  // namespace Fonts
