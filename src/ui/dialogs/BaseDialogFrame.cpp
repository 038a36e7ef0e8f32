/*
 * Passes calls between a window and the dialog inside it. Populate ties the two together by
 * pointing each at the other; after that, the window's close button goes to the dialog, and the
 * dialog can set the title, buttons and spinner here.
 */
#include "ui/dialogs/BaseDialogFrame.h"

#include "engine/core/Describe.h"
#include "engine/core/Utf8.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "ui/dialogs/BaseDialog.h"

REGISTER_TYPE(BaseDialogFrame)

void BaseDialogFrame::OnCreate() {
  SetSpinnerActive(false);
}

void BaseDialogFrame::OnCloseButtonClick() {
  // Contents stay empty until Populate, and a closing dialog ignores further taps.
  if (contents && !contents->IsClosing()) contents->OnCloseButtonClick();
}

void BaseDialogFrame::Populate(BaseDialog& inContents) {
  contents = inContents;
  if (!contentPanel) return Log::Warning("Contents Panel reference is null.", this);

  // The template's own children go first; once moved in, the dialog would be destroyed with them.
  for (const auto& child : contentPanel->Children()) child->Destroy();
  contents->frame = this;
  contents->Owner().SetParent(contentPanel.get());
}

void BaseDialogFrame::SetTitleText(const std::string& title) {
  if (!titleText) return Log::Warning("Cannot set title text; title text property is not set.", this);
  titleText->SetText(Utf8::ToUpper(title));
}

void BaseDialogFrame::SetCloseButtonActive(bool active) {
  if (closeButton) closeButton->Owner().SetActive(active);
}

void BaseDialogFrame::SetCloseButtonInteractable(bool interactable) {
  if (closeButton) closeButton->SetInteractable(interactable);
}

void BaseDialogFrame::SetSpinnerActive(bool value) {
  if (spinner) spinner->SetActive(value);
}
