#pragma once

#include <memory>

#include "engine/scene/Component.h"

class AnimationClip;
class Animator;
class Label;

/// What moves on the transition overlay, with a loading text whose dots count on.
class TransitionPanelElement : public Component {
 public:
  static constexpr float MAXIUMUM_LOAD_ANIMATION_TIME = 60;  ///< seconds, after which the dots stand still
  static constexpr float LOADING_DOT_DELAY_TIME = 0.2f;
  static constexpr int MAXIMUM_LOADING_DOTS = 3;

  Ref<Animator> animator;
  std::shared_ptr<AnimationClip> animationAppear, animationDisappear;  ///< for their lengths
  Ref<Label> loadingText;

  float GetAppearLength() const;
  float GetDisappearLength() const;
  void Appear();
  void Disappear();

  BOOST_DESCRIBE_CLASS(TransitionPanelElement, (Component),
                       (animator, animationAppear, animationDisappear, loadingText), (), ())

 private:
  Routine AnimateLoadingText();

  RoutineHandle m_loadingRoutine;
};
