#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Value.h"
#include "foundation/managers/FeatureManager.h"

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
  static constexpr float MAX_WAIT_FOR_AD = 10;      ///< seconds; an ad that has not begun by then failed

  /// Once for each video that was played: its name, and whether it was watched to the end.
  inline static Event<const std::string&, bool> rewardVideoViewCompleteEvent;
  inline static Event<> offerWallOpenedEvent, offerWallClosedEvent, offerWallShowFailedEvent;
  inline static Event<> offerWallCreditedEvent;  ///< a record has joined the queue
  inline static Event<> offerWallGetCreditsFailedEvent;
  inline static Event<bool> interstitialAdViewCompleteEvent;
  inline static Event<> bannerAdLoadSuccessEvent, bannerAdLoadFailedEvent;

  void OnActivated() override;
  void OnDeactivated() override;

  /// A video, an interstitial or the offer wall lies over the game, or is about to.
  bool IsShowingAd() const;

  // --- rewarded videos; the game is silent while one plays
  bool IsRewardVideoAvailable() const;
  /// False, with a warning, while another is in progress. The two texts are for analytics.
  ///
  /// One that does not begin in time counts as failed. If the service shows it all the same, it is heard of
  /// again at its end.
  bool PlayRewardVideo(const std::string& rewardVideoName, const std::string& rewardContext,
                       const std::string& trackingContext);
  bool HasRewardVideoBegun() const;  ///< asked at its end, whether the player got to see it
  void MuteSounds();
  void UnMuteSounds();  ///< back to the player's settings

  // --- interstitials
  bool IsInterstitialAdAvailable() const;
  void LoadInterstitialAd();
  bool PlayInterstitialAd(const std::string& contextTracking);
  bool isInterstitialAdPlaying() const { return m_isInterstitialAdPlaying; }

  // --- the banner
  void LoadBannerAd();
  void DisplayBannerAd();
  void HideBannerAd();

  // --- the offer wall; the service keeps the credits of each `player` apart
  bool isOfferWallAvailable() const { return m_adAgentInitialized; }
  bool isOfferWallOpened() const { return m_isOfferWallOpened; }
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
  enum class RewardVideoState {
    Ended,
    AskedFor,
    Playing,
    Closed,  ///< its reward may still follow
  };

  void InitializeAdAgent();
  Routine FailUnlessBegun(void (AdPlatformManager::*fail)(Error));

  void AdAgentRewardVideoAdOpened();
  void AdAgentRewardVideoAdRewarded();
  void AdAgentRewardVideoAdClosed();
  void AdAgentRewardVideoAdShowFailed(Error error);
  Routine WaitForRewardVideoSuccess();
  void InternalRewardVideoViewComplete(bool success);
  void EndRewardVideo(bool success, const std::string& breadcrumb);
  void AddRewardVideoBreadcrumb(const std::string& action) const;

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

  RewardVideo m_rewardVideo;  // the last that was asked for
  RewardVideoState m_rewardVideoState = RewardVideoState::Ended;
  bool m_adAgentRewardVideoSuccessful = false;
  RoutineHandle m_rewardVideoTimeOut;

  bool m_isInterstitialAdPlaying = false;
  std::string m_interstitialAdContextTracking;
  RoutineHandle m_interstitialAdTimeOut;

  bool m_isOfferWallOpened = false;
  std::string m_offerWallContextTracking;
  RoutineHandle m_offerWallTimeOut;
  std::deque<ValueMap> m_offerWallCreditQueue;
};
