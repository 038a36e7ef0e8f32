#include "modes/campaign/dialogs/CampaignLevelLostDialog.h"

#include "economy/energy/views/EnergyCell.h"
#include "engine/core/Describe.h"
#include "modes/campaign/dialogs/CampaignViews.h"
#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(CampaignLevelLostDialog)

void CampaignLevelLostDialog::Populate(std::function<void()> onRetryCallback) {
  SetCloseButtonActive(false);
  m_onRetryCallback = std::move(onRetryCallback);
  CampaignViews::ShowLives(energyCell);
}

void CampaignLevelLostDialog::OnHomeClick() {
  ViewManager::instance().LoadHomeScreenWithPanel<FeatureMenuHomeScreenPanel>(
      /*playTransition=*/true, /*showTransitionElements=*/false);
  Close(/*skipTween=*/false);
}

void CampaignLevelLostDialog::OnRetryClick() {
  if (!CampaignViews::RequireLife(ClassName(*this))) return;
  if (m_onRetryCallback) m_onRetryCallback();
  Close(/*skipTween=*/false);
}
