#pragma once

#include <optional>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

/// Where its object lies on a landscape canvas; what is left out stays as in portrait.
///
///   "InLandscape": { "anchor": [1, 0], "position": [-560, 130] }
class InLandscape : public Component {
 public:
  std::optional<Vector2> anchor, position, size;
  std::optional<float> scale;
  std::optional<bool> active;
  bool leavesGroup = false;  ///< the layout group of its parent no longer places it

  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(InLandscape, (Component), (anchor, position, size, scale, active, leavesGroup), (), ())
};
