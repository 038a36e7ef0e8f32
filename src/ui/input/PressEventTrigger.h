#pragma once

#include "engine/widgets/Input.h"
#include "engine/widgets/WidgetEvent.h"

/// Lets a template wire the press and the release of its object. Leaving it counts as a release too, so one
/// press may end twice.
class PressEventTrigger : public Component {
 public:
  WidgetEvent<const PointerEvent&> onPress, onRelease;

  void OnPress(const PointerEvent& event) override { onPress(event); }
  void OnRelease(const PointerEvent& event) override { onRelease(event); }
  void OnHoverExit(const PointerEvent& event) override { onRelease(event); }

  BOOST_DESCRIBE_CLASS(PressEventTrigger, (Component), (onPress, onRelease), (), ())
};
