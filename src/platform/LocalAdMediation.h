#pragma once

#include <functional>
#include <list>

#include "engine/core/Ref.h"
#include "platform/AdMediation.h"
#include "platform/OfferWallBook.h"

class StandInAd;
class StandInOffer;

/// The ad service of this machine. In place of ads it shows cards that say what they stand in for (the
/// templates "StandIn…"), on a canvas of their own above the game. When told so it has a bad day:
///
///   LocalAdMediation::instance().mishap = LocalAdMediation::Mishap::AnswerTwice;
class LocalAdMediation : public AdMediation {
 public:
  enum class Mishap {
    None,
    Refuse,
    Stall,       ///< a request is neither carried out nor answered
    AnswerLate,  ///< by `lateness`; so are a video's reward and a credit
    AnswerTwice,
    BreakOff,    ///< what fills the screen fails two seconds after it has opened
    EndUnheard,  ///< it closes, and nobody is told
  };

  /// That of the data folder in use.
  static LocalAdMediation& instance();
  explicit LocalAdMediation(const std::string& folder);
  ~LocalAdMediation() override;

  void SetUserId(const std::string& id) override { userId = id; }
  void UseClientSideCallbacks() override {}  ///< it has no server
  void Start(const std::string& key) override { appKey = key; }
  void Pause() override { isPaused = true; }
  void Resume() override { isPaused = false; }
  bool CatchesFingers() const override { return bool(m_fullScreenAd); }

  bool IsRewardedVideoAvailable() const override { return appKey && hasVideos; }
  void ShowRewardedVideo() override;
  bool IsInterstitialReady() const override { return m_hasInterstitial; }
  void LoadInterstitial() override;
  void ShowInterstitial() override;
  void LoadBanner(float bottomMargin) override;
  void DisplayBanner() override;
  void HideBanner() override;
  void ShowOfferWall(const std::string& player) override;
  void QueryOfferWallCredits(const std::string& player) override;
  void ConfirmOfferWallCredit(const std::string& creditId) override { m_book.Confirm(creditId); }

  void OnFrame();  ///< does what is due

  OfferWallBook& Book() { return m_book; }

  // --- bad days
  Mishap mishap = Mishap::None;
  double lateness = 3;  ///< real seconds
  bool hasVideos = true;

  // --- what the game did
  std::string userId;
  std::optional<std::string> appKey;  ///< none until it is started
  std::string offerWallPlayer;        ///< for whom the wall was last opened
  int creditQueries = 0;
  bool isPaused = false;

 private:
  struct Task {
    std::function<void()> action;
    int frame;
    double due;  // real time
  };

  void Later(std::function<void()> action, double seconds = 0);
  double GetDelay() const;
  void Serve(std::function<void()> request, FailureEvent& failedEvent);
  void Report(const std::function<void()>& report) const;
  void Report(Event<>& event) const;
  void ReportFailure(FailureEvent& failedEvent, const AdError& error) const;
  void ReportCredit(const OfferWallCredit& credit);

  StandInAd* Open(const std::string& name, Event<>& closedEvent, FailureEvent& failedEvent);
  void BreakOff(StandInAd& ad, FailureEvent& failedEvent);
  void OpenVideo();
  void OpenInterstitial();
  void OpenOfferWall(const std::string& player);
  void PlaceBanner(float bottomMargin);
  void CompleteOffer(const std::string& player, StandInOffer& offer);

  std::list<Task> m_tasks;
  Ref<StandInAd> m_fullScreenAd, m_banner;
  bool m_hasInterstitial = false;
  bool m_displaysBanner = false;
  OfferWallBook m_book;
};
