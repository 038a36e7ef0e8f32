/*
 * Puts a narrator and a growing bubble on top of the confirmation dialog. Populate sets the
 * narrator and the cancel text, then leaves the rest to the base class.
 */
#include "ui/narrator/NarratorConfirmDialog.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(NarratorConfirmDialog)

void NarratorConfirmDialog::Populate(Options newOptions) {
  if (narratorPanel) narratorPanel->ShowNarrator(newOptions.narratorOptions);
  if (newOptions.cancelButtonText.empty())
    newOptions.cancelButtonText = LocalizationManager::instance().GetText("NotNow");
  ConfirmDialog::Populate(std::move(newOptions));
}

void NarratorConfirmDialog::OnStart() {
  // Starts the bubble at 0 by hand, so it isn't seen at full size before the tween's first step.
  UpdateContainerScale(0);
  Tween::Value(Owner(), 0, 1, TWEEN_TIME, [this](float scale) {
    UpdateContainerScale(scale);
  }).SetEase(Ease::ExpoOut);
}

/// Back on top, the narrator shows its mood once more.
void NarratorConfirmDialog::OnActivated() {
  // Without options nobody has been shown yet, and passing null would bring up the default
  // narrator.
  if (narratorPanel && narratorPanel->options) narratorPanel->ShowNarrator(narratorPanel->options);
}

void NarratorConfirmDialog::UpdateContainerScale(float scale) {
  if (messageContainer) messageContainer->placement.SetScale(scale);
}
