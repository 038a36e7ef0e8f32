#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "economy/conditions/IPrerequisite.h"
#include "foundation/managers/BaseManager.h"

class TimerPrerequisite;

/// A place in the game at which an interstitial may come.
struct InterstitialAdConfig {
  std::string name;
  Prerequisites prereqs;

  bool CheckPrerequisites() const;
  /// Its cooldown: the first of its timers that has to have expired.
  std::shared_ptr<TimerPrerequisite> GetExpiredTimerPrerequisite() const;

  BOOST_DESCRIBE_CLASS(InterstitialAdConfig, (), (name, prereqs), (), ())
};

struct InterstitialAdsConfig {
  Prerequisites prereqs;
  std::vector<std::shared_ptr<InterstitialAdConfig>> interstitialAds;

  bool CheckPrerequisites() const;

  BOOST_DESCRIBE_CLASS(InterstitialAdsConfig, (), (prereqs, interstitialAds), (), ())
};

/// Ads that fill the screen unasked. One is always kept loaded ahead.
class InterstitialAdsManager : public BaseManager<InterstitialAdsManager> {
 public:
  std::shared_ptr<InterstitialAdsConfig> config;

  void OnCreate() override;

  Routine PreInitialize();
  Routine Initialize();
  Routine Reset(bool initialize);

  /// Whether one has begun; AdPlatformManager knows when it is over.
  bool TryDisplayInterstitialAd(const std::string& interstitialName);
  bool TrySetTimer(const InterstitialAdConfig& interstitialAdConfig);  ///< begins its cooldown, if it has one

  bool IsEnabled() const;
  bool IsReady() const { return initialized && IsEnabled(); }
  std::shared_ptr<InterstitialAdsConfig> GetConfig() const;
  Prerequisites GetPrerequisites() const;
  std::shared_ptr<InterstitialAdConfig> GetInterstitialAdConfig(const std::string& interstitialName) const;

  BOOST_DESCRIBE_CLASS(InterstitialAdsManager, (BaseManager), (PreInitialize, Initialize, Reset), (), ())

 private:
  void InterstitialAdViewComplete(bool success);

  std::map<std::string, std::shared_ptr<InterstitialAdConfig>> m_interstitialAdConfigsByName;
};
