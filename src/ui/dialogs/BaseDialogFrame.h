#pragma once

#include <string>

#include "engine/scene/Component.h"

class BaseDialog;
class Button;
class Label;

/// A window around a dialog that has none of its own: title, close button and a spinner for while it is busy.
class BaseDialogFrame : public Component {
 public:
  Ref<Label> titleText;
  Ref<Button> closeButton;
  Ref<SceneObject> contentPanel;
  Ref<SceneObject> spinner;
  Ref<BaseDialog> contents;

  void OnCreate() override;
  virtual void OnCloseButtonClick();

  /// Moves the dialog into the content panel, in place of what the template has there.
  void Populate(BaseDialog& inContents);
  void SetTitleText(const std::string& title);  ///< shown in upper case
  void SetCloseButtonActive(bool active);
  void SetCloseButtonInteractable(bool interactable);
  void SetSpinnerActive(bool value);

  BOOST_DESCRIBE_CLASS(BaseDialogFrame, (Component),
                       (titleText, closeButton, contentPanel, spinner, OnCloseButtonClick), (), ())
};
