#pragma once

#include <string>

#include "foundation/managers/BaseBehaviour.h"

class Animator;
class ILevelScreen;

/// The button that leads to the words found off the grid. It stays hidden until its tutorial has explained
/// it.
class BaseCrossExtraWordPanel : public BaseBehaviour {
 public:
  static constexpr const char* ANIMATION_TRIGGER_NAME_PULSE = "Pulse";
  static constexpr const char* ANIMATION_TRIGGER_NAME_FIDGET = "Fidget";
  static constexpr const char* ANIMATION_TRIGGER_NAME_APPEAR = "Appear";
  static constexpr const char* ANIMATION_TRIGGER_NAME_HIDE = "Hide";

  Ref<SceneObject> iconRectTransform;  ///< also where rewards fly from
  Ref<Animator> iconAnimator;

  virtual std::string tutorialName() const = 0;

  virtual void Populate(ILevelScreen& screen);
  virtual void Refresh();  ///< a word was counted
  bool IsContainerActive() const;

  void AnimateFidget();
  void AnimatePulse() { SetTrigger(ANIMATION_TRIGGER_NAME_PULSE); }
  void AnimateAppear() { SetTrigger(ANIMATION_TRIGGER_NAME_APPEAR); }
  void AnimateHide() { SetTrigger(ANIMATION_TRIGGER_NAME_HIDE); }

  void OnIconPress();
  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(BaseCrossExtraWordPanel, (BaseBehaviour),
                       (iconRectTransform, iconAnimator, OnIconPress, AnimateAppear, AnimateHide), (), ())

 protected:
  virtual void TryAnimateContainer(bool fidget);
  void SetContainerActive(bool value);

 private:
  void OnTutorialFinished(const std::string& finishedTutorialName);
  void SetTrigger(const char* name) const;

  Ref<ILevelScreen> m_levelScreen;
};
