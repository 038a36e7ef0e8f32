#pragma once

#include "engine/scene/Component.h"

/// Lets the scroll view on its object ask its layout group for the height of its content, up to a limit: a
/// short list makes a small window, and only a long one scrolls.
class ScrollViewFitter : public Component {
 public:
  float maxHeight = 1000;

  void OnLateFrame() override;

  BOOST_DESCRIBE_CLASS(ScrollViewFitter, (Component), (maxHeight), (), ())
};
