#pragma once

#include "engine/scene/Component.h"

class Button;

/// Repeats the click of the button on its object, faster and faster, while that is held.
class ButtonPressAndHoldHandler : public Component {
 public:
  static constexpr float START_INTERVAL = 0.4f, MIN_INTERVAL = 0.001f;  ///< seconds of game time
  static constexpr float INTERVAL_DECREASE_PER_UPDATE_PERCENT = 0.2f;
  static constexpr int MAX_PURCHASES_PER_UPDATE = 10;

  void OnCreate() override;
  void OnFrame() override;
  void OnPress(const PointerEvent& event) override { m_pressed = true; }
  void OnHoverExit(const PointerEvent& event) override { m_pressed = false; }
  void OnRelease(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(ButtonPressAndHoldHandler, (Component), (), (), ())

 private:
  Ref<Button> m_button;
  bool m_pressed = false;
  float m_pressedFillTank = 0;  // seconds held that no click has used up yet
  float m_pressInterval = START_INTERVAL;
};
