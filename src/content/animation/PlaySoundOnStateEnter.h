#pragma once

#include <string>

#include "engine/motion/Animator.h"

/// Plays a sound effect whenever an animator enters the state on which it is listed.
class PlaySoundOnStateEnter : public StateBehaviour {
 public:
  std::string audioClipName;

  void OnEnter(Animator& animator) override;

  BOOST_DESCRIBE_CLASS(PlaySoundOnStateEnter, (StateBehaviour), (audioClipName), (), ())
};
