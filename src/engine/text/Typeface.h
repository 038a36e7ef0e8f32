#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"

/// A font file at work: which characters it has, how they stand beside each other, what they look like.
/// Lengths are fractions of the font size unless they say otherwise.
class Typeface {
 public:
  /// None, with an error in the log, when the machine has no such file or the file no such face.
  static std::shared_ptr<const Typeface> Open(const std::string& file, const std::string& face);
  ~Typeface();

  uint32_t Id() const { return m_id; }  ///< never given twice
  float CapHeight() const { return m_capHeight; }
  float LineHeight() const { return m_lineHeight; }
  bool Has(char32_t character) const;

  struct Glyph {
    uint32_t id;
    size_t character;  ///< the first one that it stands for, as an index into the text
    float advance;
    Vector2 offset;
  };
  /// The glyphs of `count` characters from `first` on, from left to right. The text around them counts too.
  std::vector<Glyph> Shape(std::u32string_view text, size_t first, size_t count) const;

  /// The share of each pixel that a glyph covers; rows from the top.
  struct Picture {
    int width = 0, height = 0;
    int left = 0, top = 0;  ///< of the picture, from the glyph's origin on the baseline; y points up
    std::vector<uint8_t> coverage;
  };
  /// `size`, `outline` (which thickens the glyph) and `shift` (to the right, below 1) are in pixels.
  Picture Draw(uint32_t glyph, float size, float outline, float shift) const;

 private:
  struct Library;
  explicit Typeface(std::unique_ptr<Library> library);

  std::unique_ptr<Library> m_library;
  uint32_t m_id;
  float m_capHeight, m_lineHeight;
};
