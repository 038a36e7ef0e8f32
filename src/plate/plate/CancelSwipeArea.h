#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/WidgetEvent.h"

/// Where the player takes a swipe to drop its letters.
class CancelSwipeArea : public Component {
 public:
  WidgetEvent<const PointerEvent&> onEnter;

  void OnHoverEnter(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(CancelSwipeArea, (Component), (onEnter), (), ())
};
