#pragma once

#include "engine/widgets/Control.h"

/// Clicked by a finger, or the left mouse button, that goes down and up on it.
class Button : public Control {
 public:
  WidgetEvent<> onClick;

  void Click();  ///< as the player does; nothing while it is not interactable
  void OnTap(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(Button, (Control), (onClick), (), ())
};
