#pragma once

#include "ui/features/BaseFeatureButton.h"

class Animator;

/// A button of the home screen's bar: turns to its page, and shows whether that is the one in view.
class BaseHomeScreenPanelFeatureButton : public BaseFeatureButton {
 public:
  Ref<Image> defaultBackground, selectedBackground;
  Ref<Label> labelText;  ///< shown while selected
  Ref<Animator> iconAnimator;

  virtual const Type* GetPanelType() const { return nullptr; }  ///< each page has a subclass that names it

  void ToggleSelected(bool selected, bool animate);
  void ToggleInteractable(bool interactable);
  void OnFeatureButtonClick() override;

  BOOST_DESCRIBE_CLASS(BaseHomeScreenPanelFeatureButton, (BaseFeatureButton),
                       (defaultBackground, selectedBackground, labelText, iconAnimator), (), ())
};
