#pragma once

#include "engine/widgets/WidgetEvent.h"

/// Lets a clip that serves many objects call whatever each of their templates has wired here: the clip's
/// event names InvokeActionOnTarget.
class AnimationEventMessenger : public Component {
 public:
  WidgetEvent<> function;

  void InvokeActionOnTarget() { function(); }

  BOOST_DESCRIBE_CLASS(AnimationEventMessenger, (Component), (function, InvokeActionOnTarget), (), ())
};
