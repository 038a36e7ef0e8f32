#pragma once

#include <optional>
#include <string>

#include "engine/widgets/Control.h"

class Label;

/// A line of text that the player types. One at a time has the focus, until Enter or a tap beside it.
class TextInput : public Control {
 public:
  WidgetEvent<std::string> onChange, onSubmit;  ///< silent when code sets the text

  const std::string& GetText() const { return m_text; }
  void SetText(std::string text);
  static TextInput* Focused();  ///< the one that takes what is typed; null when there is none
  void Focus();
  void Blur();
  bool HasFocus() const { return m_focused; }
  void OnCreate() override;
  void OnTap(const PointerEvent& event) override;
  void OnFrame() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(TextInput, (Control), (onChange, onSubmit), (),
                       (m_text, m_label, m_placeholder, m_caret, m_longest, m_allowed, m_secret))

 private:
  bool WasTappedBeside();
  void Type(const Input::Keystroke& stroke);
  void Insert(const std::string& typed);
  bool Allows(char32_t character, const std::u32string& text) const;
  void Erase(size_t character);
  void MoveCaret(size_t character);
  size_t CharacterAt(Vector2 screen) const;
  void Submit();
  void Show();
  void ShowCaret();

  std::string m_text;
  Ref<Label> m_label, m_placeholder;  ///< aligned to the left; the label slides when the text is longer
  Ref<SceneObject> m_caret;
  int m_longest = 0;      ///< characters; 0 for any number
  std::string m_allowed;  ///< "digits", "decimal" or "" for all
  bool m_secret = false;  ///< shows a dot for each character, and begins anew with each focus
  size_t m_caretAt = 0;   // characters
  double m_caretMoved = 0;
  float m_slid = 0;
  bool m_focused = false;
  std::optional<int> m_fingerBeside;  // which has gone down there since the field has the focus
};
