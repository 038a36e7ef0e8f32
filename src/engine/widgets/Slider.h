#pragma once

#include "engine/widgets/Control.h"

/// A value within a range, which the player sets by touching or dragging along it.
class Slider : public Control {
 public:
  WidgetEvent<float> onChange;

  float GetValue() const { return m_value; }
  void SetValue(float value);                   ///< silently, within the range
  void SetRange(float minimum, float maximum);  ///< a range of nothing is empty
  void SetWhole(bool whole);                    ///< only whole numbers
  void OnDrag(const PointerEvent& event) override;
  void OnPress(const PointerEvent& event) override;
  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(Slider, (Control), (onChange), (),
                       (m_value, m_minimum, m_maximum, m_whole, m_fill, m_knob))

 private:
  void Follow(const PointerEvent& event);
  void Show();
  float m_value = 0, m_minimum = 0, m_maximum = 1;
  bool m_whole = false;
  Ref<SceneObject> m_fill, m_knob;  ///< the fill's right edge and the knob's middle stand at the value
};
