/*
 * Splits a text into spans at its tags. Read goes through it byte by byte; a tag that ReadTag
 * knows changes the stacks of open sizes and colours or the count of bolds, or adds a sprite, and
 * the next character then starts a span in the style that holds. Whatever isn't a known tag goes
 * on as text.
 */
#include "engine/text/Markup.h"

#include <charconv>
#include <utility>

#include "engine/drawing/Sprite.h"

namespace {

constexpr size_t LONGEST_TAG = 100;
constexpr float LARGEST_SIZE = 1000;

class MarkupReader {
 public:
  explicit MarkupReader(float size) : m_size(size) {}

  std::vector<TextSpan> Read(std::string_view text) && {
    for (size_t at = 0; at < text.size();) {
      const size_t end = text[at] == '<' ? text.substr(at, LONGEST_TAG).find('>') : text.npos;
      // A tag that isn't known gives up only its opening bracket, so of two such brackets in a row
      // the second can still begin a tag.
      if (end != text.npos && ReadTag(text.substr(at + 1, end - 1)))
        at += end + 1;
      else
        AddCharacter(text[at++]);
    }
    return std::move(m_spans);
  }

 private:
  void AddCharacter(char character) {
    // True from the start, so there is a span before the first character; several tags in a row
    // open only one.
    if (std::exchange(m_styleChanged, false)) m_spans.push_back(Style());
    m_spans.back().text += character;
  }

  TextSpan Style() const {
    return {"", m_sizes.empty() ? m_size : m_sizes.back(), m_bolds > 0,
            m_colors.empty() ? std::nullopt : std::optional(m_colors.back()), nullptr};
  }

  bool ReadTag(std::string_view tag) {
    const size_t equals = tag.find('=');
    const bool known = tag.starts_with('/') ? Close(tag.substr(1))
                       : equals == tag.npos ? Open(tag, "")
                                            : Open(tag.substr(0, equals), tag.substr(equals + 1));
    m_styleChanged |= known;
    return known;
  }

  bool Open(std::string_view name, std::string_view value) {
    if (name == "b" && value.empty()) return ++m_bolds;
    if (name == "color") return Push(m_colors, ParseColor(value));
    if (name == "size") return Push(m_sizes, ParseSize(value));
    if (name != "sprite" || value.empty()) return false;
    // ReadTag marks the style as changed after this, so later text doesn't end up in the sprite's
    // span.
    m_spans.push_back(Style());
    m_spans.back().sprite = Sprite::Load(value);
    return true;
  }

  bool Close(std::string_view name) {
    // A closing tag with nothing open fails and is shown as text.
    if (name == "b") return m_bolds && m_bolds--;
    return (name == "color" && Pop(m_colors)) || (name == "size" && Pop(m_sizes));
  }

  std::optional<float> ParseSize(std::string_view text) const {
    float size = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), size);
    const std::string_view unit = text.substr(end - text.data());
    // A percentage is of the size outside of all tags, not of the enclosing one: 120% at 40 is 48.
    if (unit == "%") size *= m_size / 100;
    const bool valid =
        error == std::errc() && (unit.empty() || unit == "%") && size > 0 && size <= LARGEST_SIZE;
    return valid ? std::optional(size) : std::nullopt;
  }

  template <class T>
  static bool Push(std::vector<T>& values, const std::optional<T>& value) {
    if (value) values.push_back(*value);
    return value.has_value();
  }
  template <class T>
  static bool Pop(std::vector<T>& values) {
    if (values.empty()) return false;
    values.pop_back();
    return true;
  }

  std::vector<TextSpan> m_spans;
  bool m_styleChanged = true;
  float m_size;     // outside of all tags
  int m_bolds = 0;  // open tags of each kind
  std::vector<Color> m_colors;
  std::vector<float> m_sizes;
};

}  // namespace

std::vector<TextSpan> ReadMarkup(std::string_view text, float size) {
  return MarkupReader(size).Read(text);
}
