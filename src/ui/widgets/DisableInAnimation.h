#pragma once

#include "engine/motion/Animator.h"

/// Switches off the animator's object when it enters or leaves the state on which this is listed.
class DisableInAnimation : public StateBehaviour {
 public:
  bool disableOnEnter = false, disableOnExit = false;

  void OnEnter(Animator& animator) override;
  void OnExit(Animator& animator) override;

  BOOST_DESCRIBE_CLASS(DisableInAnimation, (StateBehaviour), (disableOnEnter, disableOnExit), (), ())
};
