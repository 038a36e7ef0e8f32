/*
 * Keeps a button for an offer up to date, visible while the offer is active and showing the
 * seconds until it expires. Populate stores the offer and the click handler and refreshes at once;
 * after that OnFrame refreshes at the set pace.
 */
#include "shop/views/ShopInterstitialFeatureButton.h"

#include "engine/core/Describe.h"
#include "shop/core/ShopInterstitialManager.h"

REGISTER_TYPE(ShopInterstitialFeatureButton)

void ShopInterstitialFeatureButton::Populate(std::shared_ptr<ShopInterstitialConfig> offer,
                                             ShopInterstitialFeatureButtonDelegate onClick) {
  if (offer) m_interstitialConfig = std::move(offer);
  if (onClick) m_onClick = std::move(onClick);
  Refresh();
}

void ShopInterstitialFeatureButton::OnFrame() {
  if (m_pace.IsDue()) Refresh();
}

void ShopInterstitialFeatureButton::OnFeatureButtonClick() {
  if (m_onClick) m_onClick(*this);
}

bool ShopInterstitialFeatureButton::IsVisible() const {
  return ShopInterstitialManager::instance().IsInterstitialConfigActive(m_interstitialConfig);
}

int64_t ShopInterstitialFeatureButton::GetTimer() const {
  // Without an offer the timer reads 0.
  return m_interstitialConfig ? m_interstitialConfig->GetSecondsUntilExpiration() : 0;
}
