#include "engine/text/TextLayout.h"

#include <set>

#include "engine/core/Log.h"
#include "engine/core/Utf8.h"
#include "engine/drawing/Sprite.h"
#include "engine/text/Typeface.h"

namespace {

constexpr char32_t SPRITE = 0xfffc;     // stands for a sprite among the characters
constexpr float SPRITE_HEIGHT = 1.15f;  // times the size of the text around it
constexpr float ROUNDING = 0.1f;        // a text fits into the width that it asked for, whatever was rounded

bool IsBetween(char32_t c, char32_t first, char32_t last) {
  return c >= first && c <= last;
}

bool IsBlankCharacter(char32_t c) {
  return c == ' ' || c == '\t' || c == '\n' || c == 0x3000 || c == 0x200b || IsBetween(c, 0x2000, 0x2006);
}

/// Marks, joiners and variants: parts of the character before them, whose font they share.
bool IsAttached(char32_t c) {
  return IsBetween(c, 0x300, 0x36f) || IsBetween(c, 0x200b, 0x200f) || IsBetween(c, 0x20d0, 0x20ff) ||
         IsBetween(c, 0xfe00, 0xfe0f) || IsBetween(c, 0x1f3fb, 0x1f3ff);
}

/// Chinese and Japanese break between any two characters. Korean has blanks between its words.
bool IsWrittenWithoutBlanks(char32_t c) {
  return IsBetween(c, 0x2e80, 0x312f) || IsBetween(c, 0x31a0, 0x9fff) || IsBetween(c, 0xf900, 0xfaff) ||
         IsBetween(c, 0xff01, 0xff60) || IsBetween(c, 0x20000, 0x3ffff);
}

bool MayBreakBetween(char32_t before, char32_t after) {
  static constexpr std::u32string_view BEGINS_NO_LINE =
      U"、。，．・：；？！ー」』）】〉》〕］｝ぁぃぅぇぉっゃゅょァィゥェォッャュョ々…,.!?:;)]}%’”";
  static constexpr std::u32string_view ENDS_NO_LINE = U"「『（【〈《〔［｛([{‘“";
  if (IsBlankCharacter(after)) return false;
  if (IsBlankCharacter(before)) return true;
  return (IsWrittenWithoutBlanks(before) || IsWrittenWithoutBlanks(after)) &&
         BEGINS_NO_LINE.find(after) == std::u32string_view::npos &&
         ENDS_NO_LINE.find(before) == std::u32string_view::npos;
}

void ReportMissing(char32_t character) {
  static std::set<char32_t> reported;
  if (reported.insert(character).second)
    Log::Info("No font has the character \"" + Utf8::FromCodePoints({&character, 1}) + "\".");
}

/// What comes first, then what the language wants, then the fonts' own fallbacks.
std::vector<std::shared_ptr<const Font>> WithFallbacks(
    std::initializer_list<std::shared_ptr<const Font>> first) {
  std::vector<std::shared_ptr<const Font>> fonts(first);
  fonts.insert(fonts.end(), Fonts::Fallbacks().begin(), Fonts::Fallbacks().end());
  for (const auto& font : first)
    if (font) fonts.insert(fonts.end(), font->fallbacks.begin(), font->fallbacks.end());
  std::erase(fonts, nullptr);  // also fallbacks that were named but not found
  return fonts;
}

/// Fonts are opened only when those before them lack a character. When all do, the first one shows a box.
const Typeface* FindTypeface(char32_t character, const std::vector<std::shared_ptr<const Font>>& fonts) {
  const Typeface* first = nullptr;
  for (const auto& font : fonts) {
    const Typeface* const typeface = font->GetTypeface();
    if (typeface && typeface->Has(character)) return typeface;
    if (!first) first = typeface;
  }
  return first;
}

}  // namespace

TextLayout::TextLayout(std::string_view text, const Style& style) : m_style(style) {
  m_fonts = WithFallbacks({style.font});
  m_boldFonts = WithFallbacks({style.font ? style.font->bold : nullptr, style.font});
  if (const Typeface* typeface = FindTypeface('H', m_fonts)) {
    m_capHeight = typeface->CapHeight();
    m_lineHeight = typeface->LineHeight();
  }
  if (style.markup)
    m_spans = ReadMarkup(text, style.size);
  else
    m_spans.push_back({.text = std::string(text), .size = style.size});
  CollectCharacters();
  Shape();
}

// --- from characters to glyphs

void TextLayout::CollectCharacters() {
  for (size_t span = 0; span < m_spans.size(); ++span) {
    std::u32string characters =
        m_spans[span].sprite ? std::u32string(1, SPRITE) : Utf8::ToCodePoints(m_spans[span].text);
    std::erase(characters, U'\r');
    std::replace(characters.begin(), characters.end(), U'\t', U' ');
    m_characters += characters;
    m_spanOf.resize(m_characters.size(), uint32_t(span));
  }
}

/// Characters of one span and one typeface are shaped together.
void TextLayout::Shape() {
  size_t first = 0;
  const Typeface* typeface = nullptr;
  for (size_t i = 0; i < m_characters.size(); ++i) {
    const TextSpan& span = m_spans[m_spanOf[i]];
    const bool isNewSpan = i == 0 || m_spanOf[i] != m_spanOf[i - 1];
    if (!isNewSpan && (IsBlankCharacter(m_characters[i]) || IsAttached(m_characters[i]))) continue;
    const Typeface* const next =
        span.sprite ? nullptr : FindTypeface(m_characters[i], span.bold ? m_boldFonts : m_fonts);
    if (!isNewSpan && next == typeface) continue;
    AddRun(first, i, typeface);
    first = i;
    typeface = next;
  }
  AddRun(first, m_characters.size(), typeface);
}

void TextLayout::AddRun(size_t first, size_t end, const Typeface* typeface) {
  if (first == end) return;
  const TextSpan& span = m_spans[m_spanOf[first]];
  if (span.sprite) return AddSprite(first);
  if (!typeface) return;

  // Capital letters of all fonts are equally tall.
  const float size = span.size * m_capHeight / typeface->CapHeight();
  for (const Typeface::Glyph& glyph : typeface->Shape(m_characters, first, end - first)) {
    const char32_t character = m_characters[glyph.character];
    if (glyph.id == 0 && !IsBlankCharacter(character)) ReportMissing(character);
    const float advance = character == '\n' ? 0 : glyph.advance * size + m_style.letterSpacing;
    m_glyphs.push_back(
        {typeface, glyph.id, m_spanOf[first], glyph.character, size, advance, glyph.offset * size});
  }
}

/// Level with the capital letters around it.
void TextLayout::AddSprite(size_t character) {
  const TextSpan& span = m_spans[m_spanOf[character]];
  const Vector2 body = span.sprite->BodySize();
  if (body.x <= 0 || body.y <= 0) return;
  const float height = SPRITE_HEIGHT * span.size, width = height * body.x / body.y + m_style.letterSpacing;
  const Vector2 offset{0, (m_capHeight * span.size - height) / 2};
  m_glyphs.push_back({nullptr, 0, m_spanOf[character], character, height, width, offset});
}

// --- from glyphs to lines

bool TextLayout::IsBlank(const Glyph& glyph) const {
  return IsBlankCharacter(m_characters[glyph.character]);
}

float TextLayout::WidthOf(size_t characters) const {
  float width = 0;
  for (const Glyph& glyph : m_glyphs)
    if (glyph.character < characters) width += glyph.advance;
  return width;
}

TextLayout::Lines TextLayout::Break(float width) const {
  Lines result;
  if (m_glyphs.empty()) return result;

  size_t first = 0;
  bool isOpen = true;  // a line break at the end of the text leaves an empty line
  while (first < m_glyphs.size() || isOpen) {
    Line line = FillLine(first, m_glyphs.size(), width, result.cutsWords);
    const bool continues = !isOpen;
    isOpen = line.end < m_glyphs.size() && m_characters[m_glyphs[line.end].character] == '\n';
    first = line.end + isOpen;
    if (continues && (isOpen || first == m_glyphs.size())) JoinLoneWord(result.lines.back(), line, width);
    result.lines.push_back(line);
  }

  auto& lines = result.lines;
  for (size_t i = 0; i < lines.size(); ++i) {
    Measure(lines[i]);
    result.size.x = std::max(result.size.x, lines[i].width);
    result.size.y += i == 0 ? lines[i].above : BaselineDistance(lines[i - 1], lines[i]);
  }
  result.size.y += lines.back().below;
  return result;
}

/// A word that would end its paragraph alone on a line gets company from the line above, if that can spare
/// it.
void TextLayout::JoinLoneWord(Line& upper, Line& last, float width) const {
  if (LastWord(last) != last.first) return;
  const size_t word = LastWord(upper);
  if (LastWord({upper.first, word}) == upper.first) return;

  bool cutsWord = false;
  const Line joined = FillLine(word, last.end, width, cutsWord);
  if (joined.end < last.end) return;  // too long for both
  upper = FillLine(upper.first, word, width, cutsWord);
  last = joined;
}

/// Where it begins; the line's own beginning if it has no other.
size_t TextLayout::LastWord(const Line& line) const {
  size_t first = line.end;
  while (first > line.first && IsBlank(m_glyphs[first - 1])) --first;
  while (first > line.first + 1) {
    --first;
    const size_t before = m_glyphs[first - 1].character, character = m_glyphs[first].character;
    if (before != character && MayBreakBetween(m_characters[before], m_characters[character])) return first;
  }
  return line.first;
}

TextLayout::Line TextLayout::FillLine(size_t first, size_t end, float width, bool& cutsWord) const {
  Line line{first, first}, upToBreak;
  float pen = 0;
  for (size_t i = first; i < end; ++i) {
    const Glyph& glyph = m_glyphs[i];
    const char32_t character = m_characters[glyph.character];
    if (character == '\n') break;

    const bool begins = i > first && glyph.character != m_glyphs[i - 1].character;
    if (begins && MayBreakBetween(m_characters[m_glyphs[i - 1].character], character)) upToBreak = line;
    pen += glyph.advance;
    const float right = pen - m_style.letterSpacing;
    if (width > 0 && right > width + ROUNDING && !IsBlank(glyph) && begins) {
      if (upToBreak.end > 0) return upToBreak;
      cutsWord = true;
      return line;
    }
    line.end = i + 1;
    if (!IsBlank(glyph)) line.width = right;
  }
  return line;
}

void TextLayout::Measure(Line& line) const {
  float size = line.first == line.end ? m_style.size : 0;
  for (size_t i = line.first; i < line.end; ++i) size = std::max(size, SpanOf(m_glyphs[i]).size);
  // Capital letters stand in the middle of their line.
  line.above = size * (m_lineHeight + m_capHeight) / 2;
  line.below = size * (m_lineHeight - m_capHeight) / 2;
}
