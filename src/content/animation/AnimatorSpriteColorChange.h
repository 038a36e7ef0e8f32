#pragma once

#include "engine/core/Geometry.h"
#include "engine/motion/Animator.h"

/// Tints the active images at and below an animator for as long as it is in the state; then they turn white.
class AnimatorSpriteColorChange : public StateBehaviour {
 public:
  Color onEnterColor;

  void OnEnter(Animator& animator) override;
  void OnExit(Animator& animator) override;

  BOOST_DESCRIBE_CLASS(AnimatorSpriteColorChange, (StateBehaviour), (onEnterColor), (), ())
};
