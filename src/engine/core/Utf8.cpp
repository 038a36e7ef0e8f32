/*
 * Converts between UTF-8 and code points and changes the case of text. Next decodes one character
 * and Append encodes one, and the public functions loop over them. Malformed input raises no error
 * but turns into U+FFFD, so the output can be longer than the input.
 */
#include "engine/core/Utf8.h"

#include <clocale>
#include <cwctype>

namespace Utf8 {

namespace {

constexpr char32_t REPLACEMENT = 0xfffd;

/// The character at `at`, which moves on behind it. Of a malformed one it moves on behind what could have
/// begun it.
char32_t Next(std::string_view text, size_t& at) {
  const auto first = uint8_t(text[at++]);
  if (first < 0x80) return first;
  const int following = first >= 0xf0 ? 3 : first >= 0xe0 ? 2 : 1;
  // These bytes can't begin a character, so just this one is consumed.
  if (first < 0xc2 || first > 0xf4) return REPLACEMENT;

  // Keeps the payload bits of the first byte. For "é", bytes c3 a9, the mask is 1f and leaves 3;
  // then 3 << 6 | 29 gives e9.
  char32_t character = first & (0x3f >> following);
  for (int i = 0; i < following; ++i) {
    // Past the end a 0 stands in, which fails the test for a following byte.
    const uint8_t byte = at < text.size() ? uint8_t(text[at]) : 0;
    const char32_t next = character << 6 | (byte & 0x3f);
    const bool overlong = i == 0 && ((first == 0xe0 && byte < 0xa0) || (first == 0xf0 && byte < 0x90));
    const bool impossible = i == 0 && ((first == 0xed && byte >= 0xa0) || (first == 0xf4 && byte >= 0x90));
    // The offending byte isn't consumed, so the next call reads it as a possible beginning.
    if ((byte & 0xc0) != 0x80 || overlong || impossible) return REPLACEMENT;
    character = next;
    ++at;
  }
  return character;
}

void Append(std::string& text, char32_t character) {
  // Surrogates and values beyond Unicode have no valid UTF-8 form.
  if (character > 0x10ffff || (character >= 0xd800 && character < 0xe000)) character = REPLACEMENT;
  const auto following = [&](int shift) { text += char(0x80 | (character >> shift & 0x3f)); };
  if (character < 0x80) {
    text += char(character);
  } else if (character < 0x800) {
    text += char(0xc0 | character >> 6);
    following(0);
  } else if (character < 0x10000) {
    text += char(0xe0 | character >> 12);
    following(6);
    following(0);
  } else {
    text += char(0xf0 | character >> 18);
    following(12);
    following(6);
    following(0);
  }
}

/// Knows the cases of all alphabets, whatever language the machine speaks.
locale_t Letters() {
  static const locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  return locale;
}

}  // namespace

std::u32string ToCodePoints(std::string_view text) {
  std::u32string characters;
  // Enough for any input, since a character takes at least one byte.
  characters.reserve(text.size());
  for (size_t at = 0; at < text.size();) characters += Next(text, at);
  return characters;
}

std::string FromCodePoints(std::u32string_view characters) {
  std::string text;
  text.reserve(characters.size());
  for (const char32_t character : characters) Append(text, character);
  return text;
}

std::string ToUpper(std::string_view text) {
  std::string upper;
  upper.reserve(text.size());
  for (size_t at = 0; at < text.size();) {
    const char32_t character = Next(text, at);
    // towupper_l maps one character to one, so the two letters need a case of their own.
    if (character == U'ß')
      upper += "SS";
    else
      Append(upper, char32_t(towupper_l(wint_t(character), Letters())));
  }
  return upper;
}

std::string ToLower(std::string_view text) {
  std::string lower;
  lower.reserve(text.size());
  for (size_t at = 0; at < text.size();)
    Append(lower, char32_t(towlower_l(wint_t(Next(text, at)), Letters())));
  return lower;
}

}  // namespace Utf8
