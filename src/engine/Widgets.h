#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Geometry.h"
#include "engine/Input.h"
#include "engine/Sprite.h"
#include "engine/WidgetEvent.h"

class Graphic;
class Image;
class Label;
class TextInput;

/// What the player operates. Components beside it get the same press, release and exit.
class Control : public Component {
 public:
  bool IsInteractable() const;              ///< its own flag, and no group above it says otherwise
  void SetInteractable(bool interactable);
  bool IsPressed() const { return m_pressed; }  ///< held, with the finger on it

  void OnPress(const PointerEvent& event) override;
  void OnRelease(const PointerEvent& event) override;
  void OnHoverEnter(const PointerEvent& event) override;
  void OnHoverExit(const PointerEvent& event) override;
  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(Control, (Component), (), (),
                       (m_interactable, m_image, m_pressedSprite, m_disabledSprite, m_disabledTint, m_sinking, m_sink,
                        m_idleSprite, m_shownSprite, m_sunk))

 protected:
  virtual void ShowState();                 ///< pressed controls sink onto their edge, disabled ones go pale

  bool m_interactable = true, m_pressed = false;

 private:
  void SetPressed(bool pressed);
  void ShowSprite(const std::shared_ptr<Sprite>& sprite);
  void Sink(float depth);
  void Tint(const Color& tint);

  Ref<Image> m_image;                       ///< which changes its sprite with the state
  std::shared_ptr<Sprite> m_pressedSprite, m_disabledSprite;
  Color m_disabledTint{1, 1, 1, 0.5f};      ///< for the control and all below it
  Ref<SceneObject> m_sinking;               ///< the face that moves down by `m_sink` while pressed
  float m_sink = 0;
  std::shared_ptr<Sprite> m_idleSprite, m_shownSprite;  // described, so that a copy can go back to idle
  float m_sunk = 0;
};

class Button : public Control {
 public:
  WidgetEvent<> onClick;

  void Click();                             ///< as the player does; nothing while it is not interactable
  void OnClick(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(Button, (Control), (onClick), (), ())
};

class ToggleGroup;

/// On or off. Of a group at most one is on: the old one reports "off" before the new one reports "on".
class Toggle : public Control {
 public:
  WidgetEvent<bool> onChange;               ///< silent when code sets the value

  bool IsOn() const { return m_on; }
  void SetOn(bool on);
  void SetGroup(ToggleGroup* group);        ///< goes off when another one is on there
  void OnClick(const PointerEvent& event) override;
  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(Toggle, (Control), (onChange), (), (m_on, m_group, m_mark, m_offMark))

 private:
  void Show();
  bool m_on = false;
  Ref<ToggleGroup> m_group;
  Ref<SceneObject> m_mark, m_offMark;       ///< shown while on, and while off
};

class ToggleGroup : public Component {
 public:
  bool allowsNone = false;                  ///< whether a tap switches the last one off
  Toggle* Selected() const;

  BOOST_DESCRIBE_CLASS(ToggleGroup, (Component), (allowsNone), (), ())

 private:
  friend class Toggle;
  std::vector<Ref<Toggle>> m_toggles;
};

class Slider : public Control {
 public:
  WidgetEvent<float> onChange;

  float GetValue() const { return m_value; }
  void SetValue(float value);               ///< silently, within the range
  void SetRange(float minimum, float maximum);  ///< a range of nothing is empty
  void OnDrag(const PointerEvent& event) override;
  void OnPress(const PointerEvent& event) override;
  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(Slider, (Control), (onChange), (), (m_value, m_minimum, m_maximum, m_whole, m_fill, m_knob))

 private:
  void Follow(const PointerEvent& event);
  void Show();
  float m_value = 0, m_minimum = 0, m_maximum = 1;
  bool m_whole = false;
  Ref<SceneObject> m_fill, m_knob;          ///< the fill's right edge and the knob's middle stand at the value
};

/// Shows how much of something there is. A maximum of 0 is empty.
class ProgressBar : public Component {
 public:
  float Fraction() const;
  void Set(float value, float maximum = 1);
  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(ProgressBar, (Component), (), (), (m_value, m_maximum, m_fill, m_smallest))

 private:
  void Show();
  float m_value = 0, m_maximum = 1;
  Ref<SceneObject> m_fill;                  ///< stretched from the left; a rounded one keeps its ends
  float m_smallest = 0;                     ///< width below which the fill is hidden
};

/// A line of text that the player types. One at a time has the focus, until Enter or a tap beside it.
class TextInput : public Control {
 public:
  WidgetEvent<std::string> onChange, onSubmit;  ///< silent when code sets the text

  const std::string& GetText() const { return m_text; }
  void SetText(std::string text);
  void Focus();
  bool HasFocus() const { return m_focused; }
  void OnCreate() override;
  void OnPress(const PointerEvent& event) override;
  void OnClick(const PointerEvent& event) override;
  void OnFrame() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(TextInput, (Control), (onChange, onSubmit), (),
                       (m_text, m_label, m_placeholder, m_caret, m_longest, m_allowed))

 private:
  void Blur();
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
  Ref<Label> m_label, m_placeholder;        ///< aligned to the left; the label slides when the text is longer
  Ref<SceneObject> m_caret;
  int m_longest = 0;                        ///< characters; 0 for any number
  std::string m_allowed;                    ///< "digits", "decimal" or "" for all
  size_t m_caretAt = 0;                     // characters
  double m_caretMoved = 0;
  float m_slid = 0;
  bool m_focused = false, m_justPressed = false;
};

/// A choice from a list that opens above everything; options may show sprites. A tap beside the list closes it.
class DropDown : public Control {
 public:
  struct Option {
    std::string text;
    std::shared_ptr<Sprite> sprite;
    BOOST_DESCRIBE_CLASS(Option, (), (text, sprite), (), ())
  };
  WidgetEvent<int> onChange;                ///< silent when code sets the value

  int GetValue() const { return m_value; }
  void SetValue(int value);
  const std::vector<Option>& Options() const { return m_options; }
  void SetOptions(std::vector<Option> options);
  void Open();
  void Close();
  bool IsOpen() const;
  void OnClick(const PointerEvent& event) override;
  void OnDeactivated() override;
  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(DropDown, (Control), (onChange), (),
                       (m_options, m_value, m_label, m_icon, m_list, m_optionTemplate))

 private:
  void Choose(int value);
  void AddOption(int value);
  void CatchTapsBeside();
  void KeepListOnScreen();
  void Show();

  std::vector<Option> m_options;
  int m_value = 0;
  Ref<Label> m_label;
  Ref<Image> m_icon;
  Ref<SceneObject> m_list;                  ///< below this object; holds the options while it is open
  Template<Toggle> m_optionTemplate;        ///< with a "Text" and an "Icon" below it
  Vector2 m_listPosition;                   // as the template has it
  Ref<SceneObject> m_beside;                // catches the taps beside the open list
};
