#include "services/ads/InterstitialAdsManager.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/time/TimerPrerequisite.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/time/TimeManager.h"
#include "save/user/UserManager.h"
#include "services/ads/AdConfigIndex.h"
#include "services/ads/AdPlatformManager.h"

REGISTER_TYPE(InterstitialAdConfig)
REGISTER_TYPE(InterstitialAdsConfig)
REGISTER_TYPE(InterstitialAdsManager)

bool InterstitialAdConfig::CheckPrerequisites() const {
  return PrerequisiteHelper::CheckPrerequisites(prereqs);
}

std::shared_ptr<TimerPrerequisite> InterstitialAdConfig::GetExpiredTimerPrerequisite() const {
  return PrerequisiteHelper::GetTimerPrerequisite(prereqs, TimerEvaluationType::Expired);
}

bool InterstitialAdsConfig::CheckPrerequisites() const {
  return PrerequisiteHelper::CheckPrerequisites(prereqs);
}

void InterstitialAdsManager::OnCreate() {
  AdPlatformManager::interstitialAdViewCompleteEvent.Add(*this,
                                                         &InterstitialAdsManager::InterstitialAdViewComplete);
}

Routine InterstitialAdsManager::PreInitialize() {
  m_interstitialAdConfigsByName.clear();
  config = ConfigManager::instance().GetConfig<InterstitialAdsConfig>("config", "InterstitialAdsConfig");
  if (!config) {
    Log::Warning("Unable to load interstitial ads config.", this);
    co_return;
  }
  m_interstitialAdConfigsByName = IndexAdConfigs(config->interstitialAds, &InterstitialAdConfig::name);
  SetDirty();
  co_await NextFrame();
}

Routine InterstitialAdsManager::Initialize() {
  if (IsAlreadyInitialized()) co_return;
  if (IsEnabled()) AdPlatformManager::instance().LoadInterstitialAd();
  initialized = true;
  SetDirty();
  co_await NextFrame();
}

Routine InterstitialAdsManager::Reset(bool initialize) {
  initialized = false;
  return initialize ? Initialize() : PreInitialize();
}

std::shared_ptr<InterstitialAdsConfig> InterstitialAdsManager::GetConfig() const {
  if (!config) Log::Warning("Cannot get config; config is null.", this);
  return config;
}

Prerequisites InterstitialAdsManager::GetPrerequisites() const {
  return GetConfig() ? config->prereqs : Prerequisites();
}

bool InterstitialAdsManager::IsEnabled() const {
  return !GetConfig() || config->CheckPrerequisites();
}

std::shared_ptr<InterstitialAdConfig> InterstitialAdsManager::GetInterstitialAdConfig(
    const std::string& interstitialName) const {
  if (interstitialName.empty()) {
    Log::Warning("Cannot get interstitial ad config; interstitialName is null or empty.", this);
    return nullptr;
  }
  const auto placement = Entries::Find(m_interstitialAdConfigsByName, interstitialName);
  if (!placement)
    Log::Warning("Cannot get interstitial ad config; interstitialName not found " + interstitialName + ".",
                 this);
  return placement;
}

bool InterstitialAdsManager::TryDisplayInterstitialAd(const std::string& interstitialName) {
  if (!IsReady()) return false;
  const auto placement = GetInterstitialAdConfig(interstitialName);
  if (!placement || !placement->CheckPrerequisites()) return false;

  auto& platform = AdPlatformManager::instance();
  if (!platform.IsInterstitialAdAvailable()) {
    platform.LoadInterstitialAd();
    return false;
  }
  if (!platform.PlayInterstitialAd(interstitialName)) return false;
  TrySetTimer(*placement);
  return true;
}

bool InterstitialAdsManager::TrySetTimer(const InterstitialAdConfig& interstitialAdConfig) {
  const auto cooldown = interstitialAdConfig.GetExpiredTimerPrerequisite();
  return cooldown && UserManager::instance().SetTimer(cooldown->key, TimeManager::instance().GetServerTime());
}

void InterstitialAdsManager::InterstitialAdViewComplete(bool) {
  AdPlatformManager::instance().LoadInterstitialAd();
}
