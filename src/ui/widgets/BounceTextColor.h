#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

/// Lets the label on its object go back and forth between two colours while it is active.
class BounceTextColor : public Component {
 public:
  Color fromColor, toColor;
  float time = 0.5f;  ///< real seconds of one way

  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(BounceTextColor, (Component), (fromColor, toColor, time), (), ())

 private:
  Color m_originalColor;
  Tween m_bounce;
};
