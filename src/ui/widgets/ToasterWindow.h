#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/core/Event.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

class Image;
class Label;
class Sprite;
struct ToasterConfig;

/// A toast; what is left empty is not shown.
///
///   ViewManager::instance().EnqueueToaster({.title = title, .description = text, .sprite = icon});
struct ToasterOptions {
  std::string title;  ///< shown in upper case
  std::string description;
  std::shared_ptr<Sprite> sprite;
  std::function<bool()> isStillTrue;  ///< asked when its turn comes, if set: else it is dropped
};

/// Shows one toast after the other: it slides down from the top edge, stands, and slides up again.
class ToasterWindow : public Component {
 public:
  using Options = ToasterOptions;
  /// None: held back by a screen on which toasts wait, until the panel lets it go on.
  enum class ToasterState { None, Ready, TweeningIn, Displaying, TweeningOut, Cooldown };

  static constexpr float WINDOW_HIDE_TWEEN_Y = 300;

  Event<> readyEvent;  ///< for the next toast

  Ref<Group> canvasGroup;
  Ref<Label> titleText, descriptionText;
  Ref<Image> icon;
  float tweenInTime = 0.5f, tweenOutTime = 0.5f;  ///< real seconds
  float iPhoneXTopOffset = -80;                   ///< where it stands below a notch

  void OnCreate() override;
  void OnFrame() override;

  /// One that can't be shown now goes back to the end of the queue.
  void ShowToaster(Options options);
  void InstantHide();
  void OnClick() { InstantHide(); }

  ToasterState GetState() const { return m_state; }
  void SetState(ToasterState state);
  float GetDisplayTime() const;   ///< seconds that a toast stands; 0 without the document, like the next
  float GetCooldownTime() const;  ///< and until the next one comes
  bool IsInSight() const;
  bool IsToasterEnabled() const;
  bool CanActiveScreenDisplayToaster() const;

  BOOST_DESCRIBE_CLASS(ToasterWindow, (Component),
                       (canvasGroup, titleText, descriptionText, icon, tweenInTime, tweenOutTime,
                        iPhoneXTopOffset, OnClick),
                       (), ())

 private:
  const ToasterConfig* GetConfig() const;
  bool CanShowToster() const;
  float GetShowYTarget() const;

  void Fill(const Options& options);
  void ResetWindow();
  void TweenIn();
  void DisplayWait() { SetState(ToasterState::Displaying); }
  void TweenOut();
  void OnTweenOutComplete();
  void BecomeReady();
  Tween& Slide(float y, float seconds);
  void SetTappable(bool tappable);
  void CleanupTextures();

  ToasterState m_state = ToasterState::None;
  float m_displayTimer = 0;  // game time in this state
  Tween m_slide;
  mutable std::shared_ptr<ToasterConfig> m_config;
};
