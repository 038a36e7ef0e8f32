#pragma once

#include "engine/core/Geometry.h"
#include "foundation/managers/BaseBehaviour.h"

/// Shows now and then what the friend in a scene misses. It grows and shrinks by scaling its parent, whose
/// pivot is thus where the thought comes from.
class SceneThoughtBubble : public BaseBehaviour {
 public:
  static constexpr float SHOW_TWEEN_DURATION = 0.75f, HIDE_TWEEN_DURATION = 0.5f;

  Ref<Image> backgroundSprite, iconSprite;

  void Populate(int world, int scene, int stage);

  void OnStart() override;
  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(SceneThoughtBubble, (BaseBehaviour), (backgroundSprite, iconSprite), (), ())

 private:
  Routine StartAnimation();
  void TweenTo(float target, float seconds);
  void UpdateParentTransform(float tweenValue);

  Ref<SceneObject> m_parent;
  Vector2 m_parentOriginalScale;
  bool m_animationStarted = false;
};
