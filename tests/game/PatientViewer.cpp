/*
 * Gives the ad service a random mishap, asks for ads of several kinds, and compares two counts:
 * rewards that the service announced and rewards that the game reported as complete.
 * LookForNewLife starts both counts afresh whenever another AdPlatformManager turns up, so Audit
 * compares figures from one life of the game.
 */
#include "game/PatientViewer.h"

#include <iterator>

#include "services/ads/AdPlatformManager.h"
#include "services/ads/Ads.h"
#include "services/ads/OfferWallManager.h"
#include "services/ads/RewardVideoManager.h"
#include "stage/Expect.h"

void PatientViewer::HarmService() {
  using enum LocalAdMediation::Mishap;
  static constexpr LocalAdMediation::Mishap MISHAPS[] = {None,        Refuse,   Stall,     AnswerLate,
                                                         AnswerTwice, BreakOff, EndUnheard};
  static constexpr double LATENESSES[] = {1, 3, 12, 30};
  // The roll must lie between 0 and sides - 1, since it is used as an index.
  Ads::Service().mishap = MISHAPS[m_roll(std::size(MISHAPS))];
  Ads::Service().lateness = LATENESSES[m_roll(std::size(LATENESSES))];
}

void PatientViewer::SeeAd() {
  constexpr const char* VIDEO = "ShopDialogClose";
  auto& platform = AdPlatformManager::instance();
  switch (m_roll(4)) {
    case 0:
      return OfferWallManager::instance().DisplayOfferWall("Monkey");
    case 1:
      return platform.IsInterstitialAdAvailable() ? void(platform.PlayInterstitialAd("Monkey"))
                                                  : platform.LoadInterstitialAd();
    // Takes the rolls 2 and 3, so an even roll picks a video half the time.
    default:
      Ads::OfferVideo(VIDEO);
      RewardVideoManager::instance().TryDisplayRewardVideo(VIDEO);
  }
}

void PatientViewer::LookForNewLife() {
  AdPlatformManager* game = AdPlatformManager::exists() ? &AdPlatformManager::instance() : nullptr;
  // While the manager is the same, or there is none, the counts and listeners stay as they are.
  if (!game || m_game.get() == game) return;
  m_game = game;
  m_isRewardDue = false;
  m_reported = m_paid = 0;

  // Anew, to hear each report after the game has: a video that was asked for in another life is not its own.
  AdMediation& service = Ads::Service();
  service.RemoveListener(*this);
  service.rewardedVideoOpenedEvent.Add(*this, [this] { m_isRewardDue = m_game && m_game->IsAdOpen(); });
  service.rewardedVideoRewardedEvent.Add(*this, [this] {
    // Clearing the flag while reading it makes a second report for the same opening count for
    // nothing.
    if (std::exchange(m_isRewardDue, false)) ++m_reported;
  });
  AdPlatformManager::rewardVideoViewCompleteEvent.Remove(*this);
  AdPlatformManager::rewardVideoViewCompleteEvent.Add(*this, [this](const std::string&, bool success) {
    if (success) ++m_paid;
  });
}

void PatientViewer::Audit() {
  EXPECT_EQ(m_paid, m_reported) << "rewards for watched videos";
}
