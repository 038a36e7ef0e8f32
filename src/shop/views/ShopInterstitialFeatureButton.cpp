#include "shop/views/ShopInterstitialFeatureButton.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "foundation/startup/GameManager.h"
#include "shop/core/ShopInterstitialManager.h"

REGISTER_TYPE(ShopInterstitialFeatureButton)

void ShopInterstitialFeatureButton::Populate(std::shared_ptr<ShopInterstitialConfig> offer,
                                             ShopInterstitialFeatureButtonDelegate onClick) {
  if (offer) m_interstitialConfig = std::move(offer);
  if (onClick) m_onClick = std::move(onClick);
  Refresh();
}

void ShopInterstitialFeatureButton::OnFrame() {
  m_updateTimer += Clock::Delta();
  if (m_updateTimer < UPDATE_INTERVAL || !GameManager::IsReady()) return;
  m_updateTimer = 0;
  Refresh();
}

void ShopInterstitialFeatureButton::OnFeatureButtonClick() {
  if (m_onClick) m_onClick(*this);
}

bool ShopInterstitialFeatureButton::IsVisible() const {
  return ShopInterstitialManager::instance().IsInterstitialConfigActive(m_interstitialConfig);
}

int64_t ShopInterstitialFeatureButton::GetTimer() const {
  return m_interstitialConfig ? m_interstitialConfig->GetSecondsUntilExpiration() : 0;
}
