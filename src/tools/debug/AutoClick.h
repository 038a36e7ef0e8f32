#pragma once

#include "engine/scene/Component.h"

/// Clicks the button on its object at a steady pace while the game is ready, for as long as nobody kills it.
class AutoClick : public Component {
 public:
  float interval = 0;  ///< seconds; 0 for never

  void Populate(float newInterval);
  void Kill() { Destroy(); }
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(AutoClick, (Component), (interval), (), ())

 private:
  double m_accumulator = 0;
};
