#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Value.h"
#include "foundation/managers/FeatureManager.h"
#include "services/ads/AdCourse.h"

struct AdError;

/// Without this document there are no ads at all.
struct AdPlatformConfig {
  BOOST_DESCRIBE_CLASS(AdPlatformConfig, (), (), (), ())
};

/// The only one who talks to the ad service (platform/AdMediation.h). It turns what the service reports into
/// analytics and into events, on which the managers of the single ad features build.
class AdPlatformManager : public FeatureManager<AdPlatformManager, AdPlatformConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load ad platform config.";

  static constexpr const char* ADS_WATCHED = "AdsWatched";
  static constexpr int ADS_WATCHED_MILESTONE = 5;
  static constexpr int MAX_FRAMES_FOR_REWARD = 20;  ///< by which a video's reward may follow its closing

  /// For each video that was played: its name, and whether it was watched to the end. That is reported as
  /// soon as it is sure, which may be before the video closes. Once more, with success, when the reward comes
  /// late.
  inline static Event<const std::string&, bool> rewardVideoViewCompleteEvent;
  inline static Event<> offerWallOpenedEvent, offerWallClosedEvent, offerWallShowFailedEvent;
  inline static Event<> offerWallCreditedEvent;  ///< a record has joined the queue
  inline static Event<> offerWallGetCreditsFailedEvent;
  inline static Event<bool> interstitialAdViewCompleteEvent;
  inline static Event<> bannerAdLoadSuccessEvent, bannerAdLoadFailedEvent;

  void OnActivated() override;
  void OnDeactivated() override;
  void OnFrame() override;

  /// A video, an interstitial or the offer wall lies over the game, or is about to.
  bool IsShowingAd() const;
  bool IsAdOpen() const;  ///< it does now
  /// Real time without that in which an ad lay over the game: for clocks that no ad may use up.
  double GetRealTimeWithoutAds() const;

  // --- rewarded videos; the game is silent while one plays
  bool IsRewardVideoAvailable() const;
  /// False, with a warning, while another is in progress. The two texts are for analytics.
  ///
  /// One that does not begin in time counts as failed. If the service shows it all the same, it is heard of
  /// again at its end.
  bool PlayRewardVideo(const std::string& rewardVideoName, const std::string& rewardContext,
                       const std::string& trackingContext);
  bool IsRewardOnItsWay() const { return m_rewardVideoEnd.IsRunning(); }  ///< it may follow the closing
  /// Whether the player got to see the last that was asked for.
  bool HasRewardVideoBegun() const { return m_hasRewardVideoBegun; }
  void MuteSounds();
  void UnMuteSounds();  ///< back to the player's settings

  // --- interstitials
  bool IsInterstitialAdAvailable() const;
  void LoadInterstitialAd();
  bool PlayInterstitialAd(const std::string& contextTracking);
  bool isInterstitialAdPlaying() const { return !m_interstitialAdCourse.IsOver(); }

  // --- the banner
  void LoadBannerAd();
  void DisplayBannerAd();
  void HideBannerAd();

  // --- the offer wall; the service keeps the credits of each `player` apart
  bool isOfferWallAvailable() const { return m_adAgentInitialized; }
  bool isOfferWallOpened() const { return m_offerWallCourse.IsOpen(); }
  void ShowOfferWall(const std::string& contextTracking, const std::string& player);
  void PollOfferWall(const std::string& player);
  int GetOfferWallCreditQueueCount() const { return int(m_offerWallCreditQueue.size()); }
  std::optional<ValueMap> DequeueNextOfferWallCredit();
  /// Until then the service reports the credit again at every poll.
  void ConfirmOfferWallCredit(const std::string& creditId);

  BOOST_DESCRIBE_CLASS(AdPlatformManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;

  using Error = const std::optional<AdError>&;
  struct RewardVideo {
    std::string name, rewardTracking, contextTracking;
  };

  void InitializeAdAgent();
  void Watch(AdCourse& ad, void (AdPlatformManager::*fail)(Error), void (AdPlatformManager::*end)());

  void AdAgentRewardVideoAdOpened();
  void AdAgentRewardVideoAdRewarded();
  void AdAgentRewardVideoAdClosed();
  void AdAgentRewardVideoAdShowFailed(Error error);
  Routine WaitForRewardVideoSuccess();
  void InternalRewardVideoViewComplete(bool success);
  void EndRewardVideo(std::string name, bool success, const std::string& breadcrumb);

  void AdAgentInterstitialAdShowSucceeded();
  void AdAgentInterstitialAdClosed();
  void AdAgentInterstitialAdLoadFailed(Error error);
  void AdAgentInterstitialAdShowFailed(Error error);
  void InternalInterstitialAdViewComplete(bool success);

  void BannerAdLoadedEvent();
  void BannerAdLoadFailedEvent(Error error);

  void AdAgentOfferWallOpened();
  void AdAgentOfferWallClosed();
  void AdAgentOfferWallShowFailed(Error error);
  void AdAgentOfferWallAdCredited(const Value& credit);
  void AdAgentGetOfferWallCreditsFailed(Error error);

  bool m_adAgentInitialized = false;

  AdCourse m_rewardVideoCourse;
  RewardVideo m_rewardVideo;      // the last that was asked for
  RewardVideo m_seenRewardVideo;  // the last that has begun, which is whose reward is reported
  bool m_hasRewardVideoBegun = false;
  bool m_adAgentRewardVideoSuccessful = true;  // of the one that was seen; before the first none is owed
  RoutineHandle m_rewardVideoEnd;

  AdCourse m_interstitialAdCourse;
  std::string m_interstitialAdContextTracking;

  AdCourse m_offerWallCourse;
  std::string m_offerWallContextTracking;
  std::deque<ValueMap> m_offerWallCreditQueue;
};
