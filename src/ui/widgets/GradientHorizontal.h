#pragma once

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

/// Colours the image or the label on its object from its left edge to its right one.
class GradientHorizontal : public Component {
 public:
  Color32 leftColor{255, 255, 255}, rightColor{0, 0, 0};

  void OnActivated() override;

  BOOST_DESCRIBE_CLASS(GradientHorizontal, (Component), (leftColor, rightColor), (), ())
};
