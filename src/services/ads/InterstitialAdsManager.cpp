/*
 * Plays an interstitial at a named place in the game when that place's conditions hold, and keeps
 * the next ad on its way. ReadConfig indexes the places by name; TryDisplayInterstitialAd looks
 * one up, checks it and asks AdPlatformManager to play. A play that begins also starts the
 * cooldown of the place, and the event at the end of a view requests the next ad.
 */
#include "services/ads/InterstitialAdsManager.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/conditions/time/TimerPrerequisite.h"
#include "foundation/time/TimeManager.h"
#include "save/user/UserManager.h"
#include "services/ads/AdConfigIndex.h"
#include "services/ads/AdPlatformManager.h"

REGISTER_TYPE(InterstitialAdConfig)
REGISTER_TYPE(InterstitialAdsConfig)
REGISTER_FEATURE(InterstitialAdsManager)

std::shared_ptr<TimerPrerequisite> InterstitialAdConfig::GetExpiredTimerPrerequisite() const {
  return PrerequisiteHelper::GetTimerPrerequisite(prereqs, TimerEvaluationType::Expired);
}

void InterstitialAdsManager::OnCreate() {
  AdPlatformManager::interstitialAdViewCompleteEvent.Add(*this,
                                                         &InterstitialAdsManager::InterstitialAdViewComplete);
}

void InterstitialAdsManager::ReadConfig() {
  // Cleared before the check, so that without a configuration no place from an earlier one can
  // still be found.
  m_interstitialAdConfigsByName.clear();
  if (!m_config)
    Log::Warning("Unable to load interstitial ads config.", this);
  else
    m_interstitialAdConfigsByName = IndexAdConfigs(m_config->interstitialAds, &InterstitialAdConfig::name);
}

void InterstitialAdsManager::BuildState() {
  if (IsEnabled()) AdPlatformManager::instance().LoadInterstitialAd();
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
  // With nothing loaded, this call only requests an ad and gives up. The cooldown has not been
  // touched, so a later call can succeed once an ad has arrived.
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
  // The cooldown counts from the server time at which the ad began. A place without such a timer
  // gives false, which TryDisplayInterstitialAd ignores because the ad is already playing.
  return cooldown && UserManager::instance().SetTimer(cooldown->key, TimeManager::instance().GetServerTime());
}

// The result is ignored, since a failed view needs a new ad as much as a finished one.
void InterstitialAdsManager::InterstitialAdViewComplete(bool) {
  AdPlatformManager::instance().LoadInterstitialAd();
}
