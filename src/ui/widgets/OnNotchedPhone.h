#pragma once

#include "engine/scene/Component.h"

/// Moves its object's edges outwards on a phone with a notch, where ScreenPanel keeps a strip free above and
/// below the screen: a sky goes on behind them, and a negative amount keeps something out of them.
///
///   "OnNotchedPhone": { "above": 126, "below": 98 }
class OnNotchedPhone : public Component {
 public:
  float above = 0, below = 0;

  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(OnNotchedPhone, (Component), (above, below), (), ())
};
