#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Value.h"

struct AdError {
  int code = 0;
  std::string description;

  std::string ToString() const { return std::to_string(code) + " : " + description; }
};

/// The service that fetches ads and shows them above the game. It reports on a later frame, never inside a
/// call; and as such services do, it may report late, twice or not at all.
class AdMediation {
 public:
  using FailureEvent = Event<const std::optional<AdError>&>;

  /// The one in use: LocalAdMediation, unless another took its place.
  static AdMediation& Current();
  static void Use(std::shared_ptr<AdMediation> mediation);  ///< none goes back to the local one

  virtual ~AdMediation() = default;

  virtual void SetUserId(const std::string& userId) = 0;
  /// Rewards are reported to the game, and not to a server.
  virtual void UseClientSideCallbacks() = 0;
  virtual void Start(const std::string& appKey) = 0;  ///< harmless when it runs already
  virtual void Pause() = 0;
  virtual void Resume() = 0;
  void RemoveListener(const Object& listener);  ///< from all the events below
  /// Whether an ad is open and drawn by the game itself, which then hears of fingers that were meant for it.
  virtual bool CatchesFingers() const { return false; }

  // --- rewarded videos; the reward may be reported before the closing or after it
  virtual bool IsRewardedVideoAvailable() const = 0;
  virtual void ShowRewardedVideo() = 0;
  Event<> rewardedVideoOpenedEvent, rewardedVideoRewardedEvent, rewardedVideoClosedEvent;
  FailureEvent rewardedVideoShowFailedEvent;

  // --- interstitials; each has to be loaded
  virtual bool IsInterstitialReady() const = 0;
  virtual void LoadInterstitial() = 0;
  virtual void ShowInterstitial() = 0;
  Event<> interstitialShowSucceededEvent, interstitialClosedEvent;
  FailureEvent interstitialLoadFailedEvent, interstitialShowFailedEvent;

  // --- the banner: one of the standard size, so many canvas units above the screen's lower edge
  virtual void LoadBanner(float bottomMargin) = 0;
  virtual void DisplayBanner() = 0;
  virtual void HideBanner() = 0;
  Event<> bannerLoadedEvent;
  FailureEvent bannerLoadFailedEvent;

  // --- the offer wall. A credit is a record {"credits", "id", "player"}. It is reported when it is earned,
  // and again at each query for its player, until the game confirms it.
  virtual void ShowOfferWall(const std::string& player) = 0;
  virtual void QueryOfferWallCredits(const std::string& player) = 0;
  virtual void ConfirmOfferWallCredit(const std::string& creditId) = 0;
  Event<> offerWallOpenedEvent, offerWallClosedEvent;
  Event<const Value&> offerWallCreditedEvent;
  FailureEvent offerWallShowFailedEvent, offerWallCreditsFailedEvent;
};
