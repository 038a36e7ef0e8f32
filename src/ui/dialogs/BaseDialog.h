#pragma once

#include <functional>
#include <string>

#include "engine/core/Event.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Template.h"
#include "ui/root/BaseViewBehaviour.h"

class BaseDialogFrame;
class Button;

/// A view above the screen and above other dialogs, made from the template that is named after its class:
///
///   if (auto* dialog = ViewManager::instance().StackDialog<LanguageSelectDialog>(true)) dialog->Populate();
///
/// It is shown, perhaps hidden by another one and brought back, then closed and destroyed; a hook marks the
/// end of each motion. Once it is hidden or closing, none of its controls answers a second tap. Its root
/// rests at position 0.
class BaseDialog : public BaseViewBehaviour {
 public:
  static constexpr float TWEEN_TIME = 0.3f;  ///< seconds of every motion and fade

  inline static Event<BaseDialog&> OnDialogClosed;  ///< at the end of every close

  float maxWidth = 0, maxHeight = 0;  ///< 0 for no limit
  bool tweenDisabled = true;
  Template<> frameTemplate;  ///< to be put around it; then the frame's title and close button count
  Ref<Label> titleText;
  Ref<Button> closeButton;
  bool forceClose = false;  ///< a tap beside it does not close it
  bool muteSound = false;
  /// A transition is about to cover it: until then it stays as it is, and nothing below shines through.
  bool staysOnClose = false;
  bool coversDialogsBelow = true;      ///< those that stay visible under it are dimmed and take no taps
  Ref<BaseDialogFrame> frame;          ///< set by the frame
  std::function<void()> afterClosing;  ///< runs once, when it is off the stack, however it was closed

  /// The frame if there is one: what moves, fades and is destroyed.
  SceneObject& root() const override;

  void Show(bool isUnstacking);
  void Hide();
  void Close(bool skipTween);
  /// From Close on. It stays in the stack until its motion ends, but no longer reacts to the player.
  bool IsClosing() const { return m_closing; }
  void SetCovered(bool covered);
  /// Stops it where it is, out of sight and without a sound or a hook: for one that is about to be destroyed.
  void Abandon();

  void SetDialogActive(bool value);
  void SetDefaultTitleText();
  void SetTitleText(const std::string& title);
  void SetCloseButtonActive(bool active);
  void SetCloseButtonInteractable(bool interactable);

  using BaseViewBehaviour::DisableSelectableComponents;
  /// Only a frame has a spinner.
  void DisableSelectableComponents(bool keepsCloseButton, bool showSpinner);
  void ReenableSelectableComponents() override;

  virtual void OnUnstacked() {}  ///< it is the top again
  virtual void OnOpened() {}
  virtual void OnHidden();
  virtual void OnClosed();  ///< an override must run this one, which takes the dialog off the stack
  virtual void OnCloseButtonClick();
  virtual void OnBackgroundPanelClick();

  BOOST_DESCRIBE_CLASS(BaseDialog, (BaseViewBehaviour),
                       (maxWidth, maxHeight, tweenDisabled, frameTemplate, titleText, closeButton, forceClose,
                        muteSound, staysOnClose, coversDialogsBelow, OnCloseButtonClick,
                        OnBackgroundPanelClick),
                       (), ())

 protected:
  void AddBreadcrumb(const std::string& action) const;

 private:
  Group& RootGroup() const;
  void RefreshTaps();
  void BeginClosing();
  bool MovesOnShowAndHide() const;
  Tween& Slide(Vector2 position);
  Tween& Zoom(float scale);
  Tween& Fade(float from, float to);
  void UpdateCanvasGroupAlpha(float tweenValue);
  void PlaySound(const std::string& effect) const;

  // One of each kind at most: a new one takes over, so that an overtaken motion can't undo a later one.
  Tween m_slide, m_zoom, m_fade, m_dimming;
  bool m_hidden = false, m_covered = false, m_closing = false;
};
