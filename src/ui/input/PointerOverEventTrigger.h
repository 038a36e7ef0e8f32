#pragma once

#include "engine/widgets/Input.h"
#include "engine/widgets/WidgetEvent.h"

/// Lets a template wire the pointer's coming and going. A press counts as coming, a release as going.
class PointerOverEventTrigger : public Component {
 public:
  WidgetEvent<const PointerEvent&> onEnter, onExit;

  void OnPress(const PointerEvent& event) override { onEnter(event); }
  void OnRelease(const PointerEvent& event) override { onExit(event); }
  void OnHoverEnter(const PointerEvent& event) override { onEnter(event); }
  void OnHoverExit(const PointerEvent& event) override { onExit(event); }

  BOOST_DESCRIBE_CLASS(PointerOverEventTrigger, (Component), (onEnter, onExit), (), ())
};
