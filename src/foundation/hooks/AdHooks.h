#pragma once

#include <functional>
#include <string>

#include "engine/core/Event.h"

namespace FeatureHooks {

inline Event<> bannerAdDisplayedEvent, bannerAdHiddenEvent;

using RewardVideoCallback = std::function<void(const std::string& videoName, bool success)>;
inline std::function<bool(const std::string& videoName)> canDisplayRewardVideo = [](auto&&...) {
  return false;
};
/// False when it is refused; else the callback, if any, hears on a later frame how it ended.
inline std::function<bool(const std::string& videoName, RewardVideoCallback onCompleted)>
    tryDisplayRewardVideo = [](auto&&...) { return false; };

inline std::function<bool(const std::string& adName)> tryDisplayInterstitialAd = [](auto&&...) {
  return false;
};
inline std::function<bool()> isInterstitialAdPlaying = [] { return false; };
/// Past the offers: any video, whose end everybody hears of.
inline std::function<bool()> isRewardVideoAvailable = [] { return false; };
inline std::function<void(const std::string& videoName, const std::string& rewardContext,
                          const std::string& trackingContext)>
    playRewardVideo = [](auto&&...) {};
inline Event<const std::string&, bool>
    rewardVideoViewCompleteEvent;  ///< its name, and whether it was watched

}  // namespace FeatureHooks
