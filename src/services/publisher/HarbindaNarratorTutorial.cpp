/*
 * Waits for the narrator's dialog to close, lets the base tutorial finish its own closing step,
 * and then opens the registration box.
 */
#include "services/publisher/HarbindaNarratorTutorial.h"

#include "engine/core/Describe.h"
#include "services/publisher/HarbindaManager.h"

REGISTER_TYPE(HarbindaNarratorTutorial)

void HarbindaNarratorTutorial::OnNarratorDialogClose() {
  NarratorTutorial::OnNarratorDialogClose();
  HarbindaManager::instance().ShowRegistrationBox();
}
