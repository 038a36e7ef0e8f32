#pragma once

#include "engine/motion/Animator.h"

/// Destroys the animator's object when it enters or leaves the state on which this is listed.
class DestroyInAnimation : public StateBehaviour {
 public:
  bool destroyOnEnter = false, destroyOnExit = false;

  void OnEnter(Animator& animator) override;
  void OnExit(Animator& animator) override;

  BOOST_DESCRIBE_CLASS(DestroyInAnimation, (StateBehaviour), (destroyOnEnter, destroyOnExit), (), ())
};
