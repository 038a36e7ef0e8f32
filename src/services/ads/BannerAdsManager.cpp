/*
 * Decides when the current view should have a banner and leaves loading, showing and hiding to
 * AdPlatformManager. Loaded screens and panels and closed dialogs look up a config by the view's
 * type name and start DelayBannerDisplay, which shows a loaded banner or asks for a new one.
 * m_state holds what is wanted, m_isInSight what the service was last told, and UpdateVisibility
 * brings the two together.
 */
#include "services/ads/BannerAdsManager.h"

#include "economy/conditions/RegisterFeature.h"
#include "foundation/startup/GameManager.h"
#include "services/ads/AdConfigIndex.h"
#include "services/ads/AdPlatformManager.h"
#include "ui/home/BaseHomeScreenPanel.h"
#include "ui/home/HomeScreen.h"
#include "ui/home/HomeScreenPanelGroup.h"
#include "ui/root/BaseScreen.h"
#include "ui/root/CanvasPanel.h"
#include "ui/root/TransitionPanel.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(BannerAdConfig)
REGISTER_TYPE(BannerAdsConfig)
REGISTER_FEATURE(BannerAdsManager)

/// By something that makes no room for a banner: a dialog, the loading overlay, the transition.
static bool IsScreenCovered() {
  // Until the game is ready the screen counts as covered; a missing canvas or transition panel
  // does not cover it.
  const auto& views = ViewManager::instance();
  if (!GameManager::IsReady() || views.activeDialog()) return true;
  const CanvasPanel* canvas = views.canvasPanel();
  return canvas && canvas->transitionPanel && canvas->transitionPanel->IsActive();
}

/// The page and its banner would move against each other.
static bool IsPageTurning() {
  const HomeScreen* home = HomeScreen::GetActive();
  return home && home->homeScreenPanelGroup && home->homeScreenPanelGroup->isAnimating();
}

void BannerAdsManager::OnCreate() {
  HomeScreenPanelGroup::panelLoadedEvent.Add(*this, &BannerAdsManager::PanelLoaded);
  HomeScreenPanelGroup::panelUnloadedEvent.Add(*this, &BannerAdsManager::PanelUnloaded);
  ViewManager::screenLoadedEvent.Add(*this, &BannerAdsManager::ScreenLoaded);
  ViewManager::screenUnloadedEvent.Add(*this, [this](BaseScreen&) { HideBannerAd(); });
  ViewManager::dialogOpenedEvent.Add(*this, &BannerAdsManager::UpdateVisibility);
  ViewManager::dialogClosedEvent.Add(*this, &BannerAdsManager::OnDialogClosed);
  AdPlatformManager::bannerAdLoadSuccessEvent.Add(*this, &BannerAdsManager::BannerAdLoadSuccess);
  AdPlatformManager::bannerAdLoadFailedEvent.Add(*this, &BannerAdsManager::BannerAdLoadFailed);
}

// Polled because no event subscribed to here tells when a transition begins or ends.
void BannerAdsManager::OnFrame() {
  UpdateVisibility();
}

void BannerAdsManager::ReadConfig() {
  AdPlatformManager::instance().HideBannerAd();  // the service has outlived a hard restart
  // Emptied first, so that a missing config leaves no entries from an earlier one.
  m_bannerAdConfigsByName.clear();
  if (!m_config)
    Log::Warning("Unable to load banner ads config.", this);
  else
    m_bannerAdConfigsByName = IndexAdConfigs(m_config->bannerAds, &BannerAdConfig::viewName);
}

void BannerAdsManager::ClearState() {
  HideBannerAd();
}

// --- configuration

std::shared_ptr<BannerAdConfig> BannerAdsManager::GetBannerAdConfig(const std::string& bannerName) const {
  if (bannerName.empty()) {
    Log::Warning("Cannot get banner ad config; bannerName is null or empty.", this);
    return nullptr;
  }
  const auto entry = Entries::Find(m_bannerAdConfigsByName, bannerName);
  if (!entry) Log::Warning("Cannot get banner ad config; bannerName not found " + bannerName + ".", this);
  return entry;
}

std::shared_ptr<BannerAdConfig> BannerAdsManager::GetActiveScreenConfig() const {
  const BaseScreen* screen = ViewManager::instance().activeScreen();
  return screen ? GetBannerAdConfig(screen->GetType().name) : nullptr;
}

// --- showing and hiding

void BannerAdsManager::DisplayBannerAd() {
  if (IsReady()) SetState(State::Shown);
}

void BannerAdsManager::HideBannerAd() {
  SetState(State::Unwanted);
}

// Expected and the states above it raise the display event, so going from Wanted through Expected
// to Shown raises it twice. Leaving them raises the hide event; going from Wanted to Unwanted
// raises neither.
void BannerAdsManager::SetState(State state) {
  const State before = std::exchange(m_state, state);
  if (before == state) return;
  UpdateVisibility();
  if (state >= State::Expected)
    bannerAdDisplayEvent();
  else if (before >= State::Expected)
    bannerAdHideEvent();
}

// Calls the service only on a change. A dialog over a shown banner hides it but leaves m_state at
// Shown, so it returns without a new load or a hide event.
void BannerAdsManager::UpdateVisibility() {
  const bool isInSight = m_state == State::Shown && !IsScreenCovered();
  if (std::exchange(m_isInSight, isInSight) == isInSight) return;
  if (isInSight)
    AdPlatformManager::instance().DisplayBannerAd();
  else
    AdPlatformManager::instance().HideBannerAd();
}

// The entry must not be null; the callers check it.
Routine BannerAdsManager::DelayBannerDisplay(std::shared_ptr<BannerAdConfig> entry, bool loadNewBannerAd) {
  // Marked before the wait, so that a HideBannerAd during it is seen afterwards as Unwanted and
  // ends the routine.
  if (m_state == State::Unwanted) SetState(State::Wanted);
  while (IsPageTurning()) co_await EndOfFrame();
  if (m_state == State::Unwanted) co_return;
  if (!loadNewBannerAd) co_return DisplayBannerAd();

  // Raises the display event before the banner has loaded. Only Wanted is lifted, so a banner
  // already shown is not set back.
  if (entry->disableScreenShift && m_state == State::Wanted) SetState(State::Expected);
  AdPlatformManager::instance().LoadBannerAd();
}

void BannerAdsManager::BannerAdLoadSuccess() {
  // Remembered even if nobody wants the banner now, so a later panel can show it without loading.
  m_bannerLoaded = true;
  if (m_state != State::Unwanted) DisplayBannerAd();
}

void BannerAdsManager::BannerAdLoadFailed() {
  m_bannerLoaded = false;
  HideBannerAd();
}

// --- following the views

void BannerAdsManager::ScreenLoaded(BaseScreen& screen) {
  const auto entry = IsEnabled() ? GetBannerAdConfig(screen.GetType().name) : nullptr;
  if (entry && entry->CheckPrerequisites())
    StartRoutine(DelayBannerDisplay(entry, /*loadNewBannerAd=*/true));
  else
    HideBannerAd();  // a restart drops the screen before without unloading it
}

void BannerAdsManager::PanelLoaded(BaseHomeScreenPanel& panel, bool) {
  if (!IsEnabled()) return;
  const auto entry = GetBannerAdConfig(panel.GetType().name);
  // A panel without an entry falls back to the screen's. One whose prerequisites fail hides the
  // banner instead.
  if (!entry) return TryActivateBannerForScreen();
  if (!entry->CheckPrerequisites()) return HideBannerAd();
  StartRoutine(DelayBannerDisplay(entry, /*loadNewBannerAd=*/!m_bannerLoaded));
}

// Stops a pending display for the panel being left; m_state is kept.
void BannerAdsManager::PanelUnloaded(BaseHomeScreenPanel&, bool) {
  if (IsReady()) StopRoutines();
}

/// What happened in the dialog may have changed the conditions, either way.
void BannerAdsManager::OnDialogClosed() {
  if (!GameManager::IsReady() || ViewManager::instance().loadingScreen()) return;  // the next screen decides
  // Another dialog may still be open, and then activation waits for its closing.
  if (m_state != State::Shown && !ViewManager::instance().activeDialog()) TryActivateBannerForScreen();
  TryDisableBannerForScreen();
  UpdateVisibility();
}

void BannerAdsManager::TryActivateBannerForScreen() {
  const auto entry = IsReady() ? GetActiveScreenConfig() : nullptr;
  if (entry && entry->CheckPrerequisites())
    StartRoutine(DelayBannerDisplay(entry, /*loadNewBannerAd=*/!m_bannerLoaded));
}

// A screen without an entry keeps its banner, which may belong to a panel.
void BannerAdsManager::TryDisableBannerForScreen() {
  if (!IsReady()) return HideBannerAd();
  const auto entry = GetActiveScreenConfig();
  if (entry && !entry->CheckPrerequisites() && m_state == State::Shown) HideBannerAd();
}
