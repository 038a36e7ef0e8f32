#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

class Image;

/// Sweeps a strip of light across the image of its object, now and then, while it is enabled. Low-end devices
/// go without.
class ButtonShimmer : public Component {
 public:
  float shimmerLength = 4;     ///< of the sweep, in widths of the image
  int shimmerInterval = 8;     ///< real seconds
  float shimmerTweenTime = 1;  ///< of each of the two sweeps

  void OnActivated() override;
  void OnDeactivated() override;
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(ButtonShimmer, (Component), (shimmerLength, shimmerInterval, shimmerTweenTime), (), ())

 private:
  Routine Initialize();
  void Shimmer();

  Ref<Image> m_buttonToShimmerImage;
  Ref<SceneObject> m_shimmerObject;     // masked to the image's shape
  Ref<SceneObject> m_shimmerContainer;  // which moves below it
  int m_lastShimmer = 0;                // whole seconds of real time
  Tween m_sweep;
};
