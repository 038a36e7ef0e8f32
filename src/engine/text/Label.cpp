/*
 * Breaks a text into lines that fit its object's rectangle and paints them as textured quads.
 * Setters only mark things stale; the work waits until a size or the mesh is asked for. SetGlyphs
 * then makes a new Setting if text or style differ, and SetLines breaks its lines for the current
 * rectangle and picks a scale. TextRect and ForEachGlyph read m_setting as it is, so SetLines has
 * to run before them, as it does in BuildMesh.
 */
#include "engine/text/Label.h"

#include "engine/core/Describe.h"
#include "engine/layout/Layout.h"
#include "engine/scene/World.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextLayout.h"

REGISTER_TYPE(Label)

namespace {

constexpr float LARGEST_GLYPH = 400;  // pixels; a larger letter is a stretched one
constexpr float SMALL_GLYPH = 48;     // pixels; smaller ones stand at quarter pixels, so that gaps look even
constexpr float WIDEST_OUTLINE = 50;  // pixels
constexpr float LEADING = 0.25f;  // the part of a line's height that may stick out when a text is made to fit

const std::shared_ptr<Font>& DefaultFont() {
  static const std::shared_ptr<Font> font = Font::Load("Quicksand Bold");
  return font;
}

/// The colours of a text's corners, blended over it.
class Gradient {
 public:
  Gradient(const std::vector<Color>& corners, const Rect& text) : m_corners(corners), m_text(text) {}

  // Without four corners the result leaves a letter's colour as it is. Places are clamped, as a
  // glyph's transparent border can lie outside the text.
  Color At(Vector2 place) const {
    if (m_corners.size() != 4) return {};
    const float x = std::clamp((place.x - m_text.x) / m_text.width, 0.f, 1.f);
    const float y = std::clamp((place.y - m_text.y) / m_text.height, 0.f, 1.f);
    return Lerp(Lerp(m_corners[0], m_corners[3], x), Lerp(m_corners[1], m_corners[2], x), y);
  }

 private:
  const std::vector<Color>& m_corners;
  Rect m_text;
};

/// Adds letters to a mesh, with pictures for the pixels that they cover.
class GlyphPainter {
 public:
  GlyphPainter(Mesh& mesh, const PixelFit& fit) : m_mesh(mesh), m_fit(fit) {}

  /// `colorAt` gives the colour of each corner by its place.
  template <class ColorAt>
  void Paint(const TextLayout::Glyph& glyph, float size, float outline, Vector2 origin, ColorAt colorAt) {
    // Pixels per canvas unit, lowered for huge letters: at a fit of 2 and size 300 it is 400 /
    // 300. The corners below are divided by the same scale, so the quad keeps its full size.
    const float scale = std::min(m_fit.Scale(), LARGEST_GLYPH / size);
    float shift = 0;
    if (m_fit.IsAligned()) origin = Align(origin, size * scale < SMALL_GLYPH ? 4 : 1, shift);
    const auto picture = GlyphAtlas::Find(
        *glyph.typeface, {glyph.id, size * scale, std::min(outline * scale, WIDEST_OUTLINE), shift});
    if (!picture.texture) return;

    const Vector2 low = origin + Vector2{picture.place.x, picture.place.y} / scale;
    const Vector2 high = low + picture.place.Size() / scale;
    const Rect& uv = picture.uv;
    const auto corner = [&](float x, float y, float u, float v) {
      return Vertex{{x, y}, {u, v}, colorAt({x, y})};
    };
    m_mesh.Begin(picture.texture);
    m_mesh.AddQuad({corner(low.x, low.y, uv.XMin(), uv.YMax()), corner(low.x, high.y, uv.XMin(), uv.YMin()),
                    corner(high.x, high.y, uv.XMax(), uv.YMin()),
                    corner(high.x, low.y, uv.XMax(), uv.YMax())});
  }

  void Paint(const Sprite& sprite, float height, Vector2 origin) {
    // `height` is that of the sprite's body alone. With a body 50 tall and a height of 25 the
    // scale is 0.5, and a left outset of 10 begins 5 left of the origin.
    const float scale = height / sprite.BodySize().y;
    const Vector2 low = origin - Vector2{sprite.outset.left, sprite.outset.bottom} * scale,
                  size = sprite.size * scale;
    const auto [texture, uv] = sprite.GetPicture();
    m_mesh.Begin(texture);
    m_mesh.AddQuad({low.x, low.y, size.x, size.y}, uv, {});
  }

 private:
  /// The nearest place on a whole pixel, but for `shift`, one of some steps in a pixel to the right.
  Vector2 Align(Vector2 origin, float steps, float& shift) const {
    const Vector2 pixel = m_fit.ToPixels(origin);
    // With 4 steps, 10.3 rounds to 10.25, which gives pixel 10 and a shift of 0.25; 10.9 rounds to
    // 11 with no shift. The shift goes into the picture, so the origin stays on a whole pixel.
    const float x = std::round(pixel.x * steps) / steps;
    shift = x - std::floor(x);
    return m_fit.FromPixels({std::floor(x), std::round(pixel.y)});
  }

  Mesh& m_mesh;
  const PixelFit& m_fit;
};

}  // namespace

struct Label::Setting {
  Setting(const std::string& text, const TextLayout::Style& style)
      : text(text), style(style), layout(text, style) {}

  std::string text;
  TextLayout::Style style;
  TextLayout layout;
  struct Preferred {
    float width = -1;
    Vector2 size;
  } preferred[2];  // as last asked for, without a limit and with one

  Vector2 room{-1, -1};  // for which the lines were broken
  TextLayout::Lines lines;
  float scale = 1;  // at which they fit into it
};

// --- what it shows

void Label::SetText(std::string text) {
  if (m_text == text) return;
  m_text = std::move(text);
  TextChanged();
}

void Label::SetMarkup(bool markup) {
  if (m_markup == markup) return;
  m_markup = markup;
  TextChanged();
}

void Label::SetFontSize(float size) {
  if (m_fontSize == size) return;
  m_fontSize = size;
  TextChanged();
}

void Label::SetCornerColors(const Color& lowerLeft, const Color& upperLeft, const Color& upperRight,
                            const Color& lowerRight) {
  m_cornerColors = {lowerLeft, upperLeft, upperRight, lowerRight};
  MarkChanged();
}

std::array<Color, 4> Label::CornerColors() const {
  if (m_cornerColors.size() != 4) return {};
  return {m_cornerColors[0], m_cornerColors[1], m_cornerColors[2], m_cornerColors[3]};
}

// The old Setting may stay, since SetGlyphs compares text and style itself; the layout is told
// because the preferred size can differ now.
void Label::TextChanged() {
  MarkChanged();
  Layout::MarkStale(Owner());
}

// A change of fallbacks shows in neither text nor style, so SetGlyphs would keep the old glyphs if
// the Setting weren't dropped here.
const bool Label::s_followsFallbacks = [] {
  Fonts::FallbacksChanged().Add([] {
    for (const auto& root : World::Roots())
      for (Label* label : root->GetComponentsInChildren<Label>(true)) {
        label->m_setting.reset();
        label->TextChanged();
      }
  });
  return true;
}();

// --- glyphs and lines

Label::Setting& Label::SetGlyphs() const {
  const TextLayout::Style style{m_font ? m_font : DefaultFont(), m_fontSize, m_lineSpacing, m_letterSpacing,
                                m_markup};
  if (!m_setting || m_setting->text != m_text || m_setting->style != style)
    m_setting = std::make_shared<Setting>(m_text, style);
  return *m_setting;
}

// Measured at the full font size, whatever auto size will choose. Asking in turn with and without
// a limit doesn't break the lines again.
Vector2 Label::PreferredSize(float width) const {
  if (!m_wraps) width = 0;
  Setting& setting = SetGlyphs();
  Setting::Preferred& preferred = setting.preferred[width > 0];
  if (preferred.width != width) preferred = {width, setting.layout.Break(width).size};
  return preferred.size;
}

float Label::WidthOf(size_t characters) const {
  const Setting& setting = SetLines();
  return setting.layout.WidthOf(characters) * setting.scale;
}

const Label::Setting& Label::SetLines() const {
  Setting& setting = SetGlyphs();
  const Vector2 room = Place().Size();
  // The exchange stores the new room and compares the old one: a rectangle of the same size keeps
  // lines and scale.
  if (std::exchange(setting.room, room) == room) return setting;

  // Glyphs are not shaped again for a smaller size; the lines are broken in a wider room and
  // scaled down. At font size 40, trying 20 gives a scale of 0.5, so a room 200 wide is filled as
  // one of 400.
  const auto breakAt = [&](float size) {
    setting.scale = size / m_fontSize;
    setting.lines = setting.layout.Break(m_wraps ? room.x / setting.scale : 0);
    const Vector2 needed = (setting.lines.size - Vector2{0, m_fontSize * LEADING}) * setting.scale;
    return !setting.lines.cutsWords && needed.x <= room.x + 1 && needed.y <= room.y;
  };
  constexpr float LARGEST_TRIED = 1000;  // from an absurd size, steps of a pixel would never end
  const float smallest = std::max(m_minFontSize, 1.f);
  // Goes down by 1 until the text fits or the smallest size is reached, whose lines are kept even
  // if they stick out. Without auto size the first try stands.
  for (float size = m_fontSize; !breakAt(size) && m_autoSize && size > smallest;)
    size = std::max(std::min(size - 1, LARGEST_TRIED), smallest);
  return setting;
}

float Label::FontSize() const {
  return m_fontSize * SetLines().scale;
}

Rect Label::TextRect() const {
  const Rect rect = Place().GetRect();
  // The enum values 0, 1 and 2 give none, half or all of the spare room: with 100 spare, centred
  // text moves by 50. Spare room is negative for a text that is too large.
  const Vector2 size = m_setting->lines.size * m_setting->scale, left = rect.Size() - size;
  return {rect.x + left.x * float(m_align) / 2, rect.y + left.y * float(m_verticalAlign) / 2, size.x, size.y};
}

/// Calls `visit` with each glyph that can be seen and its place on the baseline.
template <class Visit>
void Label::ForEachGlyph(Visit visit) const {
  const TextLayout& layout = m_setting->layout;
  const auto& lines = m_setting->lines.lines;
  const float scale = m_setting->scale;
  const Rect rect = TextRect();
  float y = rect.YMax();
  for (size_t i = 0; i < lines.size(); ++i) {
    // y falls from the top of the text to each baseline; the distance to a later line already
    // holds the depth of the line above.
    y -= (i == 0 ? lines[i].above : layout.BaselineDistance(lines[i - 1], lines[i])) * scale;
    float x = rect.x + (rect.width - lines[i].width * scale) * float(m_align) / 2;
    for (size_t n = lines[i].first; n < lines[i].end; ++n) {
      const auto& glyph = layout.Glyphs()[n];
      if (!layout.IsBlank(glyph)) visit(glyph, Vector2{x, y} + glyph.offset * scale);
      x += glyph.advance * scale;
    }
  }
}

// --- drawing

bool Label::IsMeshCurrent() const {
  const bool fits = m_fit.IsCurrent(*this);
  // Alpha is left out, as MeshColor passes it on separately; fading alone doesn't make the mesh
  // stale.
  return fits && m_meshColor == m_color.WithAlpha(1);
}

void Label::BuildMesh(Mesh& mesh) const {
  m_fit.Renew(*this);
  m_meshColor = m_color.WithAlpha(1);
  const Setting& setting = SetLines();
  GlyphPainter painter(mesh, m_fit);

  const float scale = setting.scale;
  // Skips sprites, which have no typeface. The alpha of a span weakens its shadow and outline too:
  // 0.3 and 0.5 give 0.15.
  const auto paintBehind = [&](Vector2 offset, const Color& color) {
    ForEachGlyph([&](const TextLayout::Glyph& glyph, Vector2 origin) {
      if (!glyph.typeface) return;
      const Color own = setting.layout.SpanOf(glyph).color.value_or(m_meshColor);
      painter.Paint(glyph, glyph.size * scale, m_outlineWidth * scale, origin + offset,
                    [&](Vector2) { return color.WithAlpha(color.a * own.a); });
    });
  };
  // Each pass goes over the whole text before the letters are added, so that no letter is covered
  // by its neighbour's outline.
  if (m_shadowOffset != Vector2()) paintBehind(m_shadowOffset, m_shadowColor);
  if (m_outlineWidth > 0) paintBehind({}, m_outlineColor);

  const Gradient gradient(m_cornerColors, TextRect());
  ForEachGlyph([&](const TextLayout::Glyph& glyph, Vector2 origin) {
    const TextSpan& span = setting.layout.SpanOf(glyph);
    if (span.sprite) return painter.Paint(*span.sprite, glyph.size * scale, origin);
    const Color color = span.color.value_or(m_meshColor);
    painter.Paint(glyph, glyph.size * scale, 0, origin,
                  [&](Vector2 place) { return color * gradient.At(place); });
  });
}
