#pragma once

#include "engine/motion/Tween.h"

/// Lets an object grow and shrink again, in real time. However often it is restarted, it ends at the scale
/// that the object had when the pulse was made.
class Pulse {
 public:
  Pulse() = default;
  explicit Pulse(SceneObject& object);

  void Start(float topScale, float seconds, Ease ease);  ///< the seconds are for there and back
  void Cancel();

 private:
  Ref<SceneObject> m_object;
  Vector2 m_restingScale;
  Tween m_tween;
};
