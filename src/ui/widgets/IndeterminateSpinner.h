#pragma once

#include "engine/scene/Component.h"

/// Turns its object for ever, also while the game is paused.
class IndeterminateSpinner : public Component {
 public:
  bool clockwise = false;
  float speed = 360;  ///< degrees a second

  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(IndeterminateSpinner, (Component), (clockwise, speed), (), ())
};
