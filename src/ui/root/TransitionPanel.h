#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

class Image;
class TransitionPanelElement;

/// The overlay that covers a change of the screen or of the level: a picture fades in, if asked for with an
/// animated element on it, and later out again. While it is on it takes all taps, however transparent; only
/// behind an element that leaves can the player begin.
class TransitionPanel : public Component {
 public:
  float fadeInTime = 0.66f, fadeOutTime = 0.66f;  ///< seconds of game time
  Ref<Image> fadeImage;
  Ref<Group> canvasGroup;  ///< of the whole overlay, and the element's parent

  void OnCreate() override;

  /// Each lasts as long as the fade or the element's clip, whichever is longer, and is refused with a warning
  /// while the overlay moves. The motion is the panel's own: it goes on when the caller is stopped.
  Routine ShowTransition(bool showTransitionElements);
  Routine HideTransition(bool showTransitionElements);
  bool IsTransitioning() const { return m_motion.IsRunning(); }  ///< not while it merely stands
  bool HasClosed() const { return IsActive() && !IsTransitioning(); }
  void Prepare() const;  ///< reads the element and its pictures, so that the next fade begins at once
  void SwitchOff();      ///< at once; who waits for a motion is never resumed

  BOOST_DESCRIBE_CLASS(TransitionPanel, (Component), (fadeInTime, fadeOutTime, fadeImage, canvasGroup), (),
                       ())

 private:
  Routine Cover(bool showTransitionElements);
  Routine Uncover(bool showTransitionElements);
  Routine Fade(float alpha, float seconds, Routine alongside);
  void PopulateTransitionElements();
  Routine AnimateTransitionElements(bool appear);
  void RemoveElement();

  RoutineHandle m_motion;
  Tween m_fade;
  Ref<TransitionPanelElement> m_element;
};
