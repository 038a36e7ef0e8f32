/*
 * Lets the player retry a lost level or go to the page of modes; Populate hides the close button
 * and keeps the retry callback, which OnRetryClick runs before closing.
 */
#include "modes/campaign/dialogs/CampaignLevelLostDialog.h"

#include "economy/energy/views/EnergyCell.h"
#include "engine/core/Describe.h"
#include "modes/campaign/dialogs/CampaignViews.h"
#include "modes/common/ModesPage.h"

REGISTER_TYPE(CampaignLevelLostDialog)

void CampaignLevelLostDialog::Populate(std::function<void()> onRetryCallback) {
  SetCloseButtonActive(false);
  m_onRetryCallback = std::move(onRetryCallback);
  CampaignViews::ShowLives(energyCell);
}

void CampaignLevelLostDialog::OnHomeClick() {
  GoToModesPage();
  Close(/*skipTween=*/false);
}

void CampaignLevelLostDialog::OnRetryClick() {
  // Without a life the dialog stays, so the player can still refill and retry, or leave.
  if (!CampaignViews::RequireLife(ClassName(*this))) return;
  if (m_onRetryCallback) m_onRetryCallback();
  Close(/*skipTween=*/false);
}
