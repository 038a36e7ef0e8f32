#pragma once

#include <string>
#include <vector>

#include "engine/widgets/Toggle.h"

class Label;

/// A choice from a list that opens above everything; options may show sprites. A tap beside the list closes
/// it.
class DropDown : public Control {
 public:
  struct Option {
    std::string text;
    std::shared_ptr<Sprite> sprite;
    BOOST_DESCRIBE_CLASS(Option, (), (text, sprite), (), ())
  };
  WidgetEvent<int> onChange;  ///< silent when code sets the value

  int GetValue() const { return m_value; }
  void SetValue(int value);
  const std::vector<Option>& Options() const { return m_options; }
  void SetOptions(std::vector<Option> options);
  void Open();
  void Close();
  bool IsOpen() const;
  void OnTap(const PointerEvent& event) override;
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
  Ref<SceneObject> m_list;            ///< below this object; holds the options while it is open
  Template<Toggle> m_optionTemplate;  ///< with a "Text" and an "Icon" below it
  Vector2 m_listPosition;             // as the template has it
  Ref<SceneObject> m_beside;          // catches the taps beside the open list
};
