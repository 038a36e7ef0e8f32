#pragma once

#include "engine/scene/Component.h"

/// Shows how much of something there is. A maximum of 0 is empty.
class ProgressBar : public Component {
 public:
  float Fraction() const;
  void Set(float value, float maximum = 1);
  void OnCreate() override;

  /// Of a range of nothing, nothing is filled.
  static float FractionOf(float value, float minimum, float maximum);
  /// Puts the right edge of a stretched fill at a fraction of its parent's width.
  static void AnchorFill(SceneObject& fill, float fraction);

  BOOST_DESCRIBE_CLASS(ProgressBar, (Component), (), (), (m_value, m_maximum, m_fill, m_smallest))

 private:
  void Show();
  float m_value = 0, m_maximum = 1;
  Ref<SceneObject> m_fill;  ///< stretched from the left; a rounded one keeps its ends
  float m_smallest = 0;     ///< width below which the fill is hidden
};
