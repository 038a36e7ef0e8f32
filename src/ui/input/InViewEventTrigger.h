#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/WidgetEvent.h"

/// Lets a template wire the moments at which the middle of its object comes onto the screen and leaves it.
class InViewEventTrigger : public Component {
 public:
  WidgetEvent<> onEnter, onLeave;

  void OnFrame() override;
  void OnDeactivated() override { SetInView(false); }

  BOOST_DESCRIBE_CLASS(InViewEventTrigger, (Component), (onEnter, onLeave), (), ())

 private:
  void SetInView(bool isInView);

  bool m_isInView = false;
};
