#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

/// Lets its object swell and shrink while it is active.
class BounceAnimation : public Component {
 public:
  float startScale = 1, endScale = 1.2f;
  float time = 0.5f;   ///< real seconds of one way
  int intervals = -1;  ///< how often; for ever when negative

  void OnCreate() override;
  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(BounceAnimation, (Component), (startScale, endScale, time, intervals), (), ())

 private:
  Vector2 m_originalScale;
  Tween m_bounce;
};
