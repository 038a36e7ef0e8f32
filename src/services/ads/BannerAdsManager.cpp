#include "services/ads/BannerAdsManager.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/startup/GameManager.h"
#include "services/ads/AdConfigIndex.h"
#include "services/ads/AdPlatformManager.h"
#include "ui/home/BaseHomeScreenPanel.h"
#include "ui/home/HomeScreenPanelGroup.h"
#include "ui/root/BaseScreen.h"
#include "ui/root/CanvasPanel.h"
#include "ui/root/TransitionPanel.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(BannerAdConfig)
REGISTER_TYPE(BannerAdsConfig)
REGISTER_TYPE(BannerAdsManager)

/// By something that makes no room for a banner: a dialog, the loading overlay, the transition.
static bool IsScreenCovered() {
  const auto& views = ViewManager::instance();
  if (!GameManager::IsReady() || views.activeDialog()) return true;
  const CanvasPanel* canvas = views.canvasPanel();
  return canvas && canvas->transitionPanel && canvas->transitionPanel->IsActive();
}

bool BannerAdConfig::CheckPrerequisites() const {
  return PrerequisiteHelper::CheckPrerequisites(prereqs);
}

bool BannerAdsConfig::CheckPrerequisites() const {
  return PrerequisiteHelper::CheckPrerequisites(prereqs);
}

void BannerAdsManager::OnCreate() {
  HomeScreenPanelGroup::panelLoadedEvent.Add(*this, &BannerAdsManager::PanelLoaded);
  HomeScreenPanelGroup::panelUnloadedEvent.Add(*this, &BannerAdsManager::PanelUnloaded);
  HomeScreenPanelGroup::panelSnapComplete.Add(*this, &BannerAdsManager::PanelSnapComplete);
  ViewManager::screenLoadedEvent.Add(*this, &BannerAdsManager::ScreenLoaded);
  ViewManager::screenUnloadedEvent.Add(*this, &BannerAdsManager::ScreenUnloaded);
  ViewManager::dialogOpenedEvent.Add(*this, &BannerAdsManager::OnDialogOpened);
  ViewManager::dialogClosedEvent.Add(*this, &BannerAdsManager::OnDialogClosed);
  AdPlatformManager::bannerAdLoadSuccessEvent.Add(*this, &BannerAdsManager::BannerAdLoadSuccess);
  AdPlatformManager::bannerAdLoadFailedEvent.Add(*this, &BannerAdsManager::BannerAdLoadFailed);
}

void BannerAdsManager::OnFrame() {
  UpdateVisibility();
}

Routine BannerAdsManager::PreInitialize() {
  m_bannerAdConfigsByName.clear();
  AdPlatformManager::instance().HideBannerAd();  // the service has outlived a hard restart
  config = ConfigManager::instance().GetConfig<BannerAdsConfig>("config", "BannerAdsConfig");
  if (!config) {
    Log::Warning("Unable to load banner ads config.", this);
    co_return;
  }
  m_bannerAdConfigsByName = IndexAdConfigs(config->bannerAds, &BannerAdConfig::viewName);
  SetDirty();
  co_await NextFrame();
}

Routine BannerAdsManager::Initialize() {
  if (IsAlreadyInitialized()) co_return;
  initialized = true;
  co_await NextFrame();
}

Routine BannerAdsManager::Reset(bool initialize) {
  initialized = false;
  HideBannerAd();
  return initialize ? Initialize() : PreInitialize();
}

// --- configuration

std::shared_ptr<BannerAdsConfig> BannerAdsManager::GetConfig() const {
  if (!config) Log::Warning("Cannot get config; config is null.", this);
  return config;
}

Prerequisites BannerAdsManager::GetPrerequisites() const {
  return GetConfig() ? config->prereqs : Prerequisites();
}

bool BannerAdsManager::IsEnabled() const {
  return !GetConfig() || config->CheckPrerequisites();
}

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
  if (!m_bannerHidden || !IsReady()) return;
  m_bannerHidden = false;
  UpdateVisibility();
  MakeRoom();
}

/// Also takes back the room for one that never came.
void BannerAdsManager::HideBannerAd() {
  m_bannerHidden = true;
  m_isBannerWanted = false;
  UpdateVisibility();
  if (std::exchange(m_isRoomMade, false)) bannerAdHideEvent();
}

void BannerAdsManager::MakeRoom() {
  m_isRoomMade = true;
  bannerAdDisplayEvent();
}

void BannerAdsManager::UpdateVisibility() {
  const bool isInSight = !m_bannerHidden && !IsScreenCovered();
  if (std::exchange(m_isInSight, isInSight) == isInSight) return;
  if (isInSight)
    AdPlatformManager::instance().DisplayBannerAd();
  else
    AdPlatformManager::instance().HideBannerAd();
}

Routine BannerAdsManager::DelayBannerDisplay(std::shared_ptr<BannerAdConfig> entry, bool loadNewBannerAd) {
  m_isBannerWanted = true;
  while (m_waitForAnimation) co_await EndOfFrame();
  if (!m_isBannerWanted) co_return;
  if (!loadNewBannerAd) co_return DisplayBannerAd();

  if (entry->disableScreenShift) MakeRoom();
  AdPlatformManager::instance().LoadBannerAd();
}

void BannerAdsManager::BannerAdLoadSuccess() {
  m_bannerLoaded = true;
  if (m_isBannerWanted) DisplayBannerAd();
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

void BannerAdsManager::ScreenUnloaded(BaseScreen&) {
  m_waitForAnimation = false;  // a page that is left while it turns never settles
  HideBannerAd();
}

void BannerAdsManager::PanelLoaded(BaseHomeScreenPanel& panel, bool isAnimating) {
  if (!IsEnabled()) return;
  const auto entry = GetBannerAdConfig(panel.GetType().name);
  if (!entry) return TryActivateBannerForScreen(isAnimating);
  if (!entry->CheckPrerequisites()) return HideBannerAd();
  m_waitForAnimation = isAnimating;
  StartRoutine(DelayBannerDisplay(entry, /*loadNewBannerAd=*/!m_bannerLoaded));
}

void BannerAdsManager::PanelUnloaded(BaseHomeScreenPanel&, bool) {
  if (IsReady()) StopRoutines();
}

void BannerAdsManager::PanelSnapComplete(BaseHomeScreenPanel&, bool isAnimating) {
  m_waitForAnimation = isAnimating;
}

void BannerAdsManager::OnDialogOpened() {
  UpdateVisibility();
}

/// What happened in the dialog may have changed the conditions, either way.
void BannerAdsManager::OnDialogClosed() {
  if (!GameManager::IsReady() || ViewManager::instance().loadingScreen()) return;  // the next screen decides
  if (m_bannerHidden && !ViewManager::instance().activeDialog())
    TryActivateBannerForScreen(/*isAnimating=*/false);
  TryDisableBannerForScreen(/*isAnimating=*/false);
  UpdateVisibility();
}

void BannerAdsManager::TryActivateBannerForScreen(bool isAnimating) {
  const auto entry = IsReady() ? GetActiveScreenConfig() : nullptr;
  if (!entry || !entry->CheckPrerequisites()) return;
  m_waitForAnimation = isAnimating;
  StartRoutine(DelayBannerDisplay(entry, /*loadNewBannerAd=*/!m_bannerLoaded));
}

void BannerAdsManager::TryDisableBannerForScreen(bool isAnimating) {
  if (!IsReady()) return HideBannerAd();
  const auto entry = GetActiveScreenConfig();
  if (!entry || entry->CheckPrerequisites() || m_bannerHidden) return;
  m_waitForAnimation = isAnimating;
  HideBannerAd();
}
