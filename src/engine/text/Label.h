#pragma once

#include <array>
#include <string>

#include "engine/drawing/Graphic.h"
#include "engine/drawing/PixelFit.h"

class Font;

/// A text in its object's rectangle. Understands <color=green>…</color> (also "#rrggbb[aa]"), <size=52>, <b>
/// and <sprite=Name>; with markup off (names of other players) every character stands for itself.
class Label : public Graphic {
 public:
  enum class Align { Left, Center, Right };
  enum class VerticalAlign { Bottom, Middle, Top };

  const std::string& GetText() const { return m_text; }
  void SetText(std::string text);
  void SetMarkup(bool markup);
  void SetFontSize(float size);
  float FontSize() const;  ///< as it is drawn: auto size may have chosen a smaller one
  /// Colours of the corners lower left, upper left, upper right, lower right, over the whole text.
  void SetCornerColors(const Color& lowerLeft, const Color& upperLeft, const Color& upperRight,
                       const Color& lowerRight);
  std::array<Color, 4> CornerColors() const;  ///< white until they are set

  /// The size that the text takes, at a width to wrap at (0: no limit).
  Vector2 PreferredSize(float width = 0) const override;
  /// How wide the first characters of a single line are: where a caret stands.
  float WidthOf(size_t characters) const;

  Color MeshColor() const override { return Color().WithAlpha(m_color.a); }

  BOOST_DESCRIBE_CLASS(Label, (Graphic), (), (),
                       (m_text, m_font, m_fontSize, m_minFontSize, m_autoSize, m_wraps, m_markup, m_align,
                        m_verticalAlign, m_lineSpacing, m_letterSpacing, m_outlineColor, m_outlineWidth,
                        m_shadowColor, m_shadowOffset, m_cornerColors))

 protected:
  void BuildMesh(Mesh& mesh) const override;
  bool IsMeshCurrent() const override;

 private:
  std::string m_text;
  std::shared_ptr<Font> m_font;  ///< the bold one when none is named
  float m_fontSize = 36, m_minFontSize = 12;
  bool m_autoSize = false;  ///< shrinks, down to the smallest size, until the text fits
  bool m_wraps = true, m_markup = true;
  Align m_align = Align::Center;
  VerticalAlign m_verticalAlign = VerticalAlign::Middle;
  float m_lineSpacing = 1, m_letterSpacing = 0;  ///< times the font's own; canvas pixels between letters
  Color m_outlineColor{0, 0, 0, 1}, m_shadowColor{0, 0, 0, 0.3f};
  float m_outlineWidth = 0;
  Vector2 m_shadowOffset;  ///< none at (0, 0)
  std::vector<Color> m_cornerColors;

  struct Setting;
  Setting& SetGlyphs() const;
  const Setting& SetLines() const;
  Rect TextRect() const;
  template <class Visit>
  void ForEachGlyph(Visit visit) const;
  void TextChanged();
  static const bool s_followsFallbacks;

  mutable std::shared_ptr<Setting> m_setting;  ///< the text as it was last laid out
  mutable PixelFit m_fit;
  mutable Color m_meshColor;  ///< which the mesh has in its letters
};
BOOST_DESCRIBE_ENUM(Label::Align, Left, Center, Right)
BOOST_DESCRIBE_ENUM(Label::VerticalAlign, Bottom, Middle, Top)
