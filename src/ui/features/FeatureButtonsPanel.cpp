/*
 * Refreshes the feature buttons below it at an interval, adds up their badge counts, and moves
 * itself to make room for a banner ad.
 */
#include "ui/features/FeatureButtonsPanel.h"

#include "engine/core/Describe.h"
#include "foundation/device/SystemInfoHelper.h"
#include "services/ads/BannerAdsManager.h"
#include "ui/features/BaseFeatureButton.h"

REGISTER_TYPE(FeatureButtonsPanel)

void FeatureButtonsPanel::OnCreate() {
  // A panel that needs no room subscribes to neither event and so is not moved.
  if (!BannerRoom::IsNeededBy(*this)) return;
  BannerAdsManager::bannerAdDisplayEvent.Add(*this, &FeatureButtonsPanel::BannerAdDisplayed);
  BannerAdsManager::bannerAdHideEvent.Add(*this, &FeatureButtonsPanel::BannerAdHidden);
}

void FeatureButtonsPanel::OnStart() {
  // The list is taken once; a button added later is not refreshed or counted.
  const auto buttons = Owner().GetComponentsInChildren<BaseFeatureButton>(/*includeInactive=*/true);
  m_featureButtons.assign(buttons.begin(), buttons.end());
}

void FeatureButtonsPanel::OnFrame() {
  if (refreshInterval > 0 && m_refreshClock.IsDue(refreshInterval)) Refresh();
}

void FeatureButtonsPanel::Refresh() {
  for (const auto& button : m_featureButtons)
    if (button) button->Refresh();
  // Restarts after a refresh by hand too, so the next automatic one is a full interval away.
  m_refreshClock.Restart();
}

int FeatureButtonsPanel::GetBadgeCount() const {
  int count = 0;
  for (const auto& button : m_featureButtons)
    if (button) count += button->GetBadgeCount();
  return count;
}

void FeatureButtonsPanel::BannerAdDisplayed() {
  m_bannerRoom.Lift(Owner(), Quorvane::SystemInfoHelper::IsIphone10() ? -220 : -75);
}
