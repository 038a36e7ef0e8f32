/*
 * Holds the two steps out of a mode: a question that hands `leave` to its accept button, and the
 * trip to the home screen. Neither calls the other, so whoever asks decides what `leave` does.
 */
#include "modes/common/ModesPage.h"

#include "content/texts/LocalizationManager.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/root/ViewManager.h"

void GoToModesPage() {
  ViewManager::instance().LoadHomeScreenWithPanel<FeatureMenuHomeScreenPanel>(
      /*playTransition=*/true, /*showTransitionElements=*/false);
}

void AskWhetherToLeave(std::string message, std::function<void()> leave) {
  const auto& texts = LocalizationManager::instance();
  NarratorConfirmDialog::Options question;
  question.messageText = std::move(message);
  question.acceptButtonText = texts.GetText("Quit");
  // The cancel button is given a text but no callback, so staying runs nothing of the caller's.
  question.acceptButtonCallback = std::move(leave);
  question.cancelButtonText = texts.GetText("KeepPlaying");
  question.favoursCancel = true;
  DialogHelper::DisplayNarratorConfirmDialog(std::move(question), /*hideCurrentDialog=*/true);
}
