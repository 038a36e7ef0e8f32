/*
 * Plays an ad service with cards from templates. A request passes through Serve(), which drops it,
 * refuses it or queues it with Later(); OnFrame() runs the queue, and the results go out as events
 * through Report(). Videos, interstitials and the offer wall share m_fullScreenAd, so one shows at
 * a time, while the banner is separate. `mishap` is read at several of these steps, so a change
 * also affects requests under way.
 */
#include "platform/LocalAdMediation.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Template.h"
#include "platform/ServiceSlot.h"
#include "platform/StandInAd.h"

namespace {

ServiceSlot<AdMediation, LocalAdMediation> g_slot;

const AdError NOT_STARTED{1, "The service was not started"};
const AdError REFUSED{2, "The service was told to refuse"};
const AdError NOTHING_TO_SHOW{3, "No ad is ready"};
const AdError BUSY{4, "Another ad is showing"};
const AdError BROKEN{5, "The ad has broken off"};

}  // namespace

AdMediation& AdMediation::Current() {
  return g_slot.InUse();
}

void AdMediation::Use(std::shared_ptr<AdMediation> mediation) {
  g_slot.Use(std::move(mediation));
}

LocalAdMediation& LocalAdMediation::instance() {
  return g_slot.Local();
}

LocalAdMediation::LocalAdMediation(const std::string& folder) : m_book(folder + "/offer-wall.json") {}

/// An ad that still shows has nobody left to tell of its end.
LocalAdMediation::~LocalAdMediation() {
  if (m_fullScreenAd) m_fullScreenAd->onWatched = m_fullScreenAd->onClosed = nullptr;
}

// --- answering

void LocalAdMediation::OnFrame() {
  // While paused, tasks stay queued but their times run on, so overdue ones are done in the first
  // frame after Resume().
  if (isPaused) return;
  for (auto task = m_tasks.begin(); task != m_tasks.end();) {
    // A task waits at least for the next frame, even with no delay. So no answer arrives inside
    // the call that asked for it, and a task added by an action does not run in the same pass. The
    // list keeps the iterator valid while actions add to it.
    if (task->frame < Clock::Frame() && task->due <= Clock::RealTime()) {
      Guarded(task->action);
      task = m_tasks.erase(task);
    } else {
      ++task;
    }
  }
}

void LocalAdMediation::Later(std::function<void()> action, double seconds) {
  m_tasks.push_back({std::move(action), Clock::Frame(), Clock::RealTime() + seconds});
}

double LocalAdMediation::GetDelay() const {
  return mishap == Mishap::AnswerLate ? lateness : 0;
}

// The event is kept by reference until the answer, so it must be a member, not a local. Refusals
// come in the next frame; only requests that are carried out are delayed.
void LocalAdMediation::Serve(std::function<void()> request, FailureEvent& failedEvent) {
  if (mishap == Mishap::Stall) return;
  if (!appKey || mishap == Mishap::Refuse)
    return Later([this, &failedEvent] { ReportFailure(failedEvent, appKey ? REFUSED : NOT_STARTED); });
  Later(std::move(request), GetDelay());
}

void LocalAdMediation::Report(const std::function<void()>& report) const {
  report();
  if (mishap == Mishap::AnswerTwice) report();
}

void LocalAdMediation::Report(Event<>& event) const {
  Report([&] { event(); });
}

void LocalAdMediation::ReportFailure(FailureEvent& failedEvent, const AdError& error) const {
  Report([&] { failedEvent(error); });
}

// --- what fills the screen

/// The card stays until the game hears of its closing: the game may have switched its own picture off.
StandInAd* LocalAdMediation::Open(const std::string& name, Event<>& closedEvent, FailureEvent& failedEvent) {
  // The failure is reported here, so a caller that gets null just returns.
  if (m_fullScreenAd) {
    ReportFailure(failedEvent, BUSY);
    return nullptr;
  }
  m_fullScreenAd = Template<StandInAd>(name).Copy();
  m_fullScreenAd->onClosed = [this, &closedEvent] {
    Later([this, &closedEvent] {
      // The card goes before the event, so CatchesFingers() is false again when the game hears of
      // the closing.
      if (m_fullScreenAd) m_fullScreenAd->Owner().DestroyNow();
      if (mishap != Mishap::EndUnheard) Report(closedEvent);
    });
  };
  if (mishap == Mishap::BreakOff)
    Later(
        [this, ad = m_fullScreenAd, &failedEvent] {
          if (ad) BreakOff(*ad, failedEvent);
        },
        /*seconds=*/2);
  return m_fullScreenAd.get();
}

void LocalAdMediation::BreakOff(StandInAd& ad, FailureEvent& failedEvent) {
  // Cleared first, so that the ad gives no reward or closing after its failure.
  ad.onWatched = ad.onClosed = nullptr;
  ad.Owner().DestroyNow();
  ReportFailure(failedEvent, BROKEN);
}

void LocalAdMediation::ShowRewardedVideo() {
  Serve([this] { OpenVideo(); }, rewardedVideoShowFailedEvent);
}

void LocalAdMediation::OpenVideo() {
  if (!hasVideos) return ReportFailure(rewardedVideoShowFailedEvent, NOTHING_TO_SHOW);
  StandInAd* video = Open("StandInVideo", rewardedVideoClosedEvent, rewardedVideoShowFailedEvent);
  if (!video) return;
  // Only the reward has the delay, not the closing. With a lateness of 3, a video closed right
  // after its end is reported closed first and rewarded about three seconds later.
  video->onWatched = [this] { Later([this] { Report(rewardedVideoRewardedEvent); }, GetDelay()); };
  Report(rewardedVideoOpenedEvent);
}

void LocalAdMediation::LoadInterstitial() {
  Serve([this] { m_hasInterstitial = true; }, interstitialLoadFailedEvent);
}

void LocalAdMediation::ShowInterstitial() {
  Serve([this] { OpenInterstitial(); }, interstitialShowFailedEvent);
}

void LocalAdMediation::OpenInterstitial() {
  // The loaded ad is used up even if Open() then answers BUSY; the next needs another
  // LoadInterstitial().
  if (!std::exchange(m_hasInterstitial, false))
    return ReportFailure(interstitialShowFailedEvent, NOTHING_TO_SHOW);
  if (Open("StandInInterstitial", interstitialClosedEvent, interstitialShowFailedEvent))
    Report(interstitialShowSucceededEvent);
}

// --- the banner

void LocalAdMediation::LoadBanner(float bottomMargin) {
  Serve([=, this] { PlaceBanner(bottomMargin); }, bannerLoadFailedEvent);
}

void LocalAdMediation::PlaceBanner(float bottomMargin) {
  // A second load moves the same banner. m_displaysBanner remembers a DisplayBanner() or
  // HideBanner() that came before the banner was there.
  if (!m_banner) m_banner = Template<StandInAd>("StandInBanner").Copy();
  m_banner->card->placement.SetAnchoredPosition({0, bottomMargin});
  m_banner->card->SetActive(m_displaysBanner);
  Report(bannerLoadedEvent);
}

void LocalAdMediation::DisplayBanner() {
  m_displaysBanner = true;
  if (m_banner) m_banner->card->SetActive(true);
}

void LocalAdMediation::HideBanner() {
  m_displaysBanner = false;
  if (m_banner) m_banner->card->SetActive(false);
}

// --- the offer wall

void LocalAdMediation::ShowOfferWall(const std::string& player) {
  Serve([=, this] { OpenOfferWall(player); }, offerWallShowFailedEvent);
}

void LocalAdMediation::OpenOfferWall(const std::string& player) {
  StandInAd* wall = Open("StandInOfferWall", offerWallClosedEvent, offerWallShowFailedEvent);
  if (!wall) return;
  offerWallPlayer = player;
  for (StandInOffer* offer : wall->Owner().GetComponentsInChildren<StandInOffer>()) {
    // The book knows an offer by its object's name, so offers on the wall need different names.
    offer->SetDone(m_book.IsDoneToday(player, offer->Owner().name));
    offer->onChosen = [=, this](StandInOffer& chosen) { CompleteOffer(player, chosen); };
  }
  Report(offerWallOpenedEvent);
}

void LocalAdMediation::CompleteOffer(const std::string& player, StandInOffer& offer) {
  const auto credit = m_book.Complete(player, offer.Owner().name, offer.credits);
  if (!credit) return;
  offer.SetDone(true);
  // With Stall the game hears nothing now; QueryOfferWallCredits() asks the book for what is
  // unconfirmed.
  if (mishap != Mishap::Stall) Later([=, this] { ReportCredit(*credit); }, GetDelay());
}

void LocalAdMediation::QueryOfferWallCredits(const std::string& player) {
  ++creditQueries;
  // The book is asked when the task runs, so a credit confirmed in the meantime is left out. With
  // none unconfirmed, no event comes at all.
  const auto reportAll = [=, this] {
    for (const OfferWallCredit& credit : m_book.GetUnconfirmed(player)) ReportCredit(credit);
  };
  Serve(reportAll, offerWallCreditsFailedEvent);
}

void LocalAdMediation::ReportCredit(const OfferWallCredit& credit) {
  const Value record = ValueMap{{"credits", credit.credits}, {"id", credit.id}, {"player", credit.player}};
  Report([&] { offerWallCreditedEvent(record); });
}
