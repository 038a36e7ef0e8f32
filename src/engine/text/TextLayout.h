#pragma once

#include "engine/text/Font.h"
#include "engine/text/Markup.h"

/// A text as glyphs in a row, which can be broken into lines at any width. Lengths are in canvas pixels;
/// everything grows in proportion, so that a smaller size needs no layout of its own.
class TextLayout {
 public:
  struct Style {
    std::shared_ptr<Font> font;
    float size = 36;
    float lineSpacing = 1;  ///< times the font's own
    float letterSpacing = 0;
    bool markup = true;

    bool operator==(const Style&) const = default;
  };
  TextLayout(std::string_view text, const Style& style);

  struct Glyph {
    const Typeface* typeface;  ///< null for a sprite
    uint32_t id;
    uint32_t span;
    size_t character;
    float size;  ///< of the font; of a sprite its height
    float advance;
    Vector2 offset;
  };
  /// Glyphs from `first` up to `end`, but for the blanks at its end.
  struct Line {
    size_t first = 0, end = 0;
    float width = 0;
    float above = 0, below = 0;  ///< how far it reaches from the baseline
  };
  struct Lines {
    std::vector<Line> lines;
    Vector2 size;
    bool cutsWords = false;  ///< one that is wider than the line
  };
  Lines Break(float width) const;  ///< 0: only where the text says so

  float WidthOf(size_t characters) const;  ///< of the first ones, on a single line

  const std::vector<Glyph>& Glyphs() const { return m_glyphs; }
  const TextSpan& SpanOf(const Glyph& glyph) const { return m_spans[glyph.span]; }
  bool IsBlank(const Glyph& glyph) const;
  float CapHeight() const { return m_capHeight; }
  float BaselineDistance(const Line& upper, const Line& lower) const {
    return (upper.below + lower.above) * m_style.lineSpacing;
  }

 private:
  using FontList = std::vector<std::shared_ptr<const Font>>;

  void CollectCharacters();
  void Shape();
  void AddRun(size_t first, size_t end, const Typeface* typeface);
  void AddSprite(size_t character);

  Line FillLine(size_t first, size_t end, float width, bool& cutsWord) const;
  void JoinLoneWord(Line& upper, Line& last, float width) const;
  size_t LastWord(const Line& line) const;
  void Measure(Line& line) const;

  Style m_style;
  FontList m_fonts, m_boldFonts;  // in the order in which they are asked for a character
  float m_capHeight = 0.7f, m_lineHeight = 1.25f;
  std::vector<TextSpan> m_spans;
  std::u32string m_characters;
  std::vector<uint32_t> m_spanOf;  // of each character
  std::vector<Glyph> m_glyphs;
};
