/*
 * Edits a line of text while the field has the focus. A tap takes the focus and sets the caret;
 * from then on OnFrame hands the frame's keystrokes to Type, which inserts, erases, moves the
 * caret or submits. The caret counts characters while the text is UTF-8, so each edit goes through
 * code points and back. Edits end in Show, and mere caret moves in ShowCaret, which keep the
 * label, placeholder and caret in step with the text.
 */
#include "engine/widgets/TextInput.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Utf8.h"
#include "engine/drawing/Image.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Font.h"
#include "engine/text/Label.h"

REGISTER_TYPE(TextInput)

namespace {

constexpr double BLINK_TIME = 0.5;  // seconds that the caret is seen, and then not

// Still set after a Blur, so Focused() also asks the field itself.
Ref<TextInput> g_focused;

bool IsControlCharacter(char32_t character) {
  return character < ' ' || character == 0x7f;
}

// One dot for each code point, so a caret index means the same in the dots as in the text.
std::string Dots(const std::string& text) {
  return Utf8::FromCodePoints(std::u32string(Utf8::ToCodePoints(text).size(), U'•'));
}

}  // namespace

void TextInput::OnCreate() {
  if (m_label) m_label->SetMarkup(false);
  SetText(m_text);
}

void TextInput::SetText(std::string text) {
  m_text = std::move(text);
  m_caretAt = Utf8::ToCodePoints(m_text).size();
  Show();
}

// --- the focus

TextInput* TextInput::Focused() {
  return g_focused && g_focused->m_focused ? g_focused.get() : nullptr;
}

void TextInput::Focus() {
  if (m_focused) return;
  if (g_focused) g_focused->Blur();
  g_focused = *this;
  m_focused = true;
  m_fingerBeside.reset();
  if (m_secret) SetText("");  // nobody can see what a second try would be typed behind
  MoveCaret(Utf8::ToCodePoints(m_text).size());
}

void TextInput::Blur() {
  if (!m_focused) return;
  m_focused = false;
  ShowCaret();
}

void TextInput::OnTap(const PointerEvent& event) {
  if (event.button != PointerButton::Left) return;
  if (!IsInteractable()) return;
  Focus();
  MoveCaret(CharacterAt(event.position));
}

void TextInput::OnDeactivated() {
  Control::OnDeactivated();
  Blur();
}

/// Not before the finger leaves: a phone's keyboard goes with the focus, and may take what is tapped along. A
/// thumb that has rested there since before means nothing by it.
bool TextInput::WasTappedBeside() {
  for (const PointerEvent& pointer : Input::Pointers()) {
    if (pointer.wentDown && !Place().Contains(pointer.pressPosition)) m_fingerBeside = pointer.pointer;
    // Tested after the press is noted, so that a tap that begins and ends within one frame counts
    // too.
    if (pointer.wasReleased && pointer.pointer == m_fingerBeside) return true;
  }
  return false;
}

void TextInput::OnFrame() {
  if (!m_focused) return;
  if (WasTappedBeside() || !IsInteractable()) return Blur();

  // Enter gives up the focus in the middle of this loop, and the strokes after it are then dropped
  // unless a listener has focused the field again.
  for (const Input::Keystroke& stroke : Input::Keystrokes())
    if (m_focused) Type(stroke);
  ShowCaret();
}

// --- typing

void TextInput::Type(const Input::Keystroke& stroke) {
  if (!stroke.text.empty()) return Insert(stroke.text);
  switch (stroke.key) {
    case Key::Backspace:
      return m_caretAt > 0 ? Erase(m_caretAt - 1) : void();
    case Key::Delete:
      return Erase(m_caretAt);
    case Key::Left:
      // At 0 the subtraction would wrap to a huge index, which MoveCaret would limit to the end of
      // the text.
      return m_caretAt > 0 ? MoveCaret(m_caretAt - 1) : void();
    case Key::Right:
      return MoveCaret(m_caretAt + 1);
    case Key::Home:
      return MoveCaret(0);
    case Key::End:
      return MoveCaret(std::u32string::npos);
    case Key::Enter:
      return Submit();
    default:
      return;
  }
}

void TextInput::Insert(const std::string& typed) {
  std::u32string text = Utf8::ToCodePoints(m_text);
  const size_t before = text.size();
  // Each character is tested against the text as grown so far. With m_longest 4 and "12" in the
  // field, typing "345" at its end gives "1234".
  for (const char32_t character : Utf8::ToCodePoints(typed))
    if (Allows(character, text)) text.insert(m_caretAt++, 1, character);
  if (text.size() == before) return;
  m_text = Utf8::FromCodePoints(text);
  Show();
  onChange(m_text);
}

bool TextInput::Allows(char32_t character, const std::u32string& text) const {
  if (IsControlCharacter(character)) return false;
  if (m_longest > 0 && text.size() >= size_t(m_longest)) return false;
  // Whatever m_allowed says, the digits 0 to 9 pass; "decimal" adds a single point.
  if (m_allowed.empty() || (character >= '0' && character <= '9')) return true;
  return m_allowed == "decimal" && character == '.' && text.find('.') == text.npos;
}

void TextInput::Erase(size_t character) {
  std::u32string text = Utf8::ToCodePoints(m_text);
  if (character >= text.size()) return;
  text.erase(character, 1);
  m_text = Utf8::FromCodePoints(text);
  // After Backspace this is one step back, after Delete the same place.
  m_caretAt = character;
  Show();
  onChange(m_text);
}

void TextInput::MoveCaret(size_t character) {
  m_caretAt = std::min(character, Utf8::ToCodePoints(m_text).size());
  // Starts the blinking anew, so the caret is seen at once where it lands.
  m_caretMoved = Clock::UnscaledTime();
  ShowCaret();
}

size_t TextInput::CharacterAt(Vector2 screen) const {
  if (!m_label) return 0;
  const float x = m_label->Place().ToLocal(screen).x - m_label->Place().GetRect().XMin();
  const size_t length = Utf8::ToCodePoints(m_text).size();
  size_t character = 0;
  // The caret goes to the nearer side of a character. With widths 0, 10 and 20 the middles are 5
  // and 15, so x = 14 gives 1 and x = 16 gives 2.
  while (character < length && (m_label->WidthOf(character) + m_label->WidthOf(character + 1)) / 2 < x)
    ++character;
  return character;
}

void TextInput::Submit() {
  // Comes before the event, so that a listener can focus the field again and the focus stays.
  Blur();
  onSubmit(m_text);
}

// --- what is seen

void TextInput::Show() {
  if (m_placeholder) m_placeholder->Owner().SetActive(m_text.empty());
  if (m_label) m_label->SetText(m_secret ? Dots(m_text) : m_text);
  m_caretMoved = Clock::UnscaledTime();
  ShowCaret();
}

/// Slides the label until the caret stands within its room.
void TextInput::ShowCaret() {
  const double shownFor = Clock::UnscaledTime() - m_caretMoved;
  if (m_caret) m_caret->SetActive(m_focused && std::fmod(shownFor, 2 * BLINK_TIME) < BLINK_TIME);
  if (!m_label) return;

  Placement& line = m_label->Place();
  const Rect rect = line.GetRect();
  const float caret = m_label->WidthOf(m_caretAt);
  const float overflow = std::max(0.f, m_label->WidthOf(std::u32string::npos) - rect.width);
  // Moves no further than needed. In a room of 100 with a text of 150, a caret at 130 allows 30 to
  // 50, so a slide of 0 becomes 30; a caret at 20 then brings it back to 20.
  const float slid = std::clamp(m_slid, std::max(0.f, caret - rect.width), std::min(caret, overflow));
  line.SetAnchoredPosition(line.AnchoredPosition() + Vector2{m_slid - slid, 0});
  m_slid = slid;
  if (m_caret) m_caret->placement.SetPosition(line.ToWorld({rect.XMin() + caret, rect.Center().y}));
}
