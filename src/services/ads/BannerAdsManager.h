#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "economy/conditions/ConditionalConfig.h"
#include "engine/core/Event.h"
#include "foundation/managers/FeatureManager.h"

class BaseHomeScreenPanel;
class BaseScreen;

struct BannerAdConfig : ConditionalConfig {
  std::string viewName;             ///< the class of a screen or of a page of the home screen
  bool disableScreenShift = false;  ///< the views make room before the banner has loaded

  BOOST_DESCRIBE_CLASS(BannerAdConfig, (ConditionalConfig), (viewName, disableScreenShift), (), ())
};

struct BannerAdsConfig : ConditionalConfig {
  std::vector<std::shared_ptr<BannerAdConfig>> bannerAds;

  BOOST_DESCRIBE_CLASS(BannerAdsConfig, (ConditionalConfig), (bannerAds), (), ())
};

/// The banner at the lower edge of the screens and home pages that the configuration names. While a dialog or
/// an overlay lies over the screen it is out of sight, but the views keep their room for it.
class BannerAdsManager : public FeatureManager<BannerAdsManager, BannerAdsConfig> {
 public:
  /// Make room; take it back. The first may come twice in a row.
  inline static Event<> bannerAdDisplayEvent, bannerAdHideEvent;

  void OnCreate() override;
  void OnFrame() override;

  void DisplayBannerAd();
  void HideBannerAd();

  std::shared_ptr<BannerAdConfig> GetBannerAdConfig(const std::string& bannerName) const;

  BOOST_DESCRIBE_CLASS(BannerAdsManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;
  void ClearState() override;

  enum class State {
    Unwanted,  ///< no view that is open has a banner
    Wanted,    ///< one has; its banner is being loaded, or waits until the page has settled
    Expected,  ///< the views have made room for it already
    Shown,
  };

  void ScreenLoaded(BaseScreen& screen);
  void PanelLoaded(BaseHomeScreenPanel& panel, bool isAnimating);
  void PanelUnloaded(BaseHomeScreenPanel& panel, bool isAnimating);
  void OnDialogClosed();
  void BannerAdLoadSuccess();
  void BannerAdLoadFailed();

  Routine DelayBannerDisplay(std::shared_ptr<BannerAdConfig> entry, bool loadNewBannerAd);
  void TryActivateBannerForScreen();
  void TryDisableBannerForScreen();
  std::shared_ptr<BannerAdConfig> GetActiveScreenConfig() const;
  void SetState(State state);
  void UpdateVisibility();

  std::map<std::string, std::shared_ptr<BannerAdConfig>> m_bannerAdConfigsByName;
  State m_state = State::Unwanted;
  bool m_bannerLoaded = false;
  bool m_isInSight = false;  // what the service was told last
};
