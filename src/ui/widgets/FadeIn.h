#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

/// Fades its object's Group in whenever that is switched on: what is on for a few frames only is hardly seen.
class FadeIn : public Component {
 public:
  float seconds = 0.25f;  ///< of real time

  void OnActivated() override;

  BOOST_DESCRIBE_CLASS(FadeIn, (Component), (seconds), (), ())

 private:
  Tween m_fade;
};
