#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "economy/conditions/ConditionalConfig.h"
#include "foundation/managers/FeatureManager.h"

class TimerPrerequisite;

/// A place in the game at which an interstitial may come.
struct InterstitialAdConfig : ConditionalConfig {
  std::string name;

  /// Its cooldown: the first of its timers that has to have expired.
  std::shared_ptr<TimerPrerequisite> GetExpiredTimerPrerequisite() const;

  BOOST_DESCRIBE_CLASS(InterstitialAdConfig, (ConditionalConfig), (name), (), ())
};

struct InterstitialAdsConfig : ConditionalConfig {
  std::vector<std::shared_ptr<InterstitialAdConfig>> interstitialAds;

  BOOST_DESCRIBE_CLASS(InterstitialAdsConfig, (ConditionalConfig), (interstitialAds), (), ())
};

/// Ads that fill the screen unasked. One is always kept loaded ahead.
class InterstitialAdsManager : public FeatureManager<InterstitialAdsManager, InterstitialAdsConfig> {
 public:
  void OnCreate() override;

  /// Whether one has begun; AdPlatformManager knows when it is over.
  bool TryDisplayInterstitialAd(const std::string& interstitialName);
  bool TrySetTimer(const InterstitialAdConfig& interstitialAdConfig);  ///< begins its cooldown, if it has one

  std::shared_ptr<InterstitialAdConfig> GetInterstitialAdConfig(const std::string& interstitialName) const;

  BOOST_DESCRIBE_CLASS(InterstitialAdsManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;
  void BuildState() override;

  void InterstitialAdViewComplete(bool success);

  std::map<std::string, std::shared_ptr<InterstitialAdConfig>> m_interstitialAdConfigsByName;
};
