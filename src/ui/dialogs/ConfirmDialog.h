#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "ui/dialogs/BaseDialog.h"

/// The game's one message dialog: a title, a message and up to three answers. DialogHelper opens it.
class ConfirmDialog : public BaseDialog {
 public:
  /// A callback runs once the dialog has begun to close. A tap beside the dialog and the back key run none.
  struct Options {
    std::optional<std::string> titleText;  ///< none keeps the dialog's default title
    std::string messageText;

    std::shared_ptr<Sprite> acceptButtonBackgroundSprite;
    std::shared_ptr<Sprite> acceptButtonIconSprite;
    std::string acceptButtonPurpose;  ///< what a price on the button is paid for, said before it
    std::string acceptButtonText;     ///< empty for the usual word
    std::function<void()> acceptButtonCallback;

    bool cancelButtonVisible = false;
    std::shared_ptr<Sprite> cancelButtonBackgroundSprite;
    std::shared_ptr<Sprite> cancelButtonIconSprite;
    std::string cancelButtonText;
    std::function<void()> cancelButtonCallback;
    bool favoursCancel = false;  ///< to stay is the thing to do next: it comes first, in coral

    bool closeButtonVisible = false;
    std::function<void()> closeButtonCallback;

    bool forceClose = false;  ///< a tap beside the dialog does not close it

    float updateInterval = 0;  ///< real seconds between the calls that keep a countdown current
    std::function<void(ConfirmDialog&)> updateCallback;
  };

  Ref<SceneObject> messageContainer;
  Ref<Label> messageText;
  Ref<Button> acceptButton;
  Ref<Image> acceptButtonBackground, acceptButtonIcon;
  Ref<Label> acceptButtonPurpose, acceptButtonText;
  Ref<Button> cancelButton;
  Ref<Image> cancelButtonBackground, cancelButtonIcon;
  Ref<Label> cancelButtonText;
  Options options;  ///< what it was filled from

  virtual void Populate(Options newOptions);

  virtual void OnAcceptButtonClick();
  virtual void OnCancelButtonClick();
  void OnCloseButtonClick() override;
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(ConfirmDialog, (BaseDialog),
                       (messageContainer, messageText, acceptButton, acceptButtonBackground, acceptButtonIcon,
                        acceptButtonPurpose, acceptButtonText, cancelButton, cancelButtonBackground,
                        cancelButtonIcon, cancelButtonText, OnAcceptButtonClick, OnCancelButtonClick),
                       (), ())

 private:
  void PopulateAcceptButton();
  void PopulateCancelButton();
  void PopulateCloseButton();
  void FavourCancel();
  void Answer(const std::string& handler, std::function<void()> callback);

  std::optional<double> m_lastUpdateTime;  // real time
};
