/*
 * Shows whether a page is selected by swapping backgrounds, showing the label and triggering the
 * icon's animator, and turns the home screen to that page on a click. The click itself changes no
 * looks: the page's OnShow and OnHide call ToggleSelected.
 */
#include "ui/home/BaseHomeScreenPanelFeatureButton.h"

#include "content/animation/AnimatorParameterNames.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "ui/home/HomeScreen.h"

REGISTER_TYPE(BaseHomeScreenPanelFeatureButton)

void BaseHomeScreenPanelFeatureButton::ToggleSelected(bool selected, bool animate) {
  if (defaultBackground) defaultBackground->Owner().SetActive(!selected);
  if (selectedBackground) selectedBackground->Owner().SetActive(selected);
  if (labelText) labelText->Owner().SetActive(selected);
  // Without animation no trigger is set, so only the backgrounds and the label change.
  if (!animate || !iconAnimator) return;

  using namespace AnimatorParameterNames;
  iconAnimator->ResetTrigger(selected ? DESELECT : SELECT);  // of two changes in one frame the last counts
  iconAnimator->SetTrigger(selected ? SELECT : DESELECT);
}

void BaseHomeScreenPanelFeatureButton::ToggleInteractable(bool interactable) {
  SetInteractable(featureButton, interactable);
}

void BaseHomeScreenPanelFeatureButton::OnFeatureButtonClick() {
  // The base GetPanelType returns null, so a button whose class doesn't override it ends here with
  // a warning.
  const Type* panelType = GetPanelType();
  if (!panelType) return Log::Warning("Cannot navigate to panel; panelType is null.", this);
  HomeScreen* homeScreen = HomeScreen::GetActive();
  if (!homeScreen) return Log::Warning("Cannot navigate to panel; homeSceen is null.", this);
  homeScreen->ShowPanel(panelType, /*animate=*/true);
}
