/*
 * Passes the game's requests for ads to the mediation agent and turns the agent's callbacks into
 * analytics, breadcrumbs and static events. Videos, interstitials and the offer wall each have a
 * course: a request calls AskFor, and the callbacks go on only if TryBegin, TryEnd or TryFail
 * accepts the step, so a repeated report has no second effect. OnFrame watches the same courses
 * and calls the same handlers when the service stays silent. A rewarded video also needs a routine
 * for its end, because its reward may come before or after its closing. Offer wall credits wait in
 * a queue until a caller takes them.
 */
#include "services/ads/AdPlatformManager.h"

#include <algorithm>

#include "content/audio/AudioManager.h"
#include "economy/conditions/RegisterFeature.h"
#include "engine/core/Clock.h"
#include "engine/widgets/Input.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/LocalPrefsManager.h"
#include "foundation/device/SystemInfoHelper.h"
#include "foundation/log/LogManager.h"
#include "foundation/startup/GameManager.h"
#include "platform/AdMediation.h"
#include "platform/CrashReporter.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/backend/PlayFabManager.h"
#include "save/user/UserManager.h"
#include "services/publisher/HarbindaManager.h"

REGISTER_TYPE(AdPlatformConfig)
REGISTER_FEATURE(AdPlatformManager)

namespace {

// The message names only the kind of ad. Which callback failed goes into the record's Event field,
// so the load and show failures of an interstitial share one message.
constexpr const char* VIDEO_FAILURE = "Rewarded video failure";
constexpr const char* INTERSTITIAL_FAILURE = "Interstitial ad failure";
constexpr const char* OFFER_WALL_FAILURE = "Offer wall failure";

/// Above the home indicator, in the middle of the strip that ScreenPanel keeps free there.
constexpr float NOTCHED_BANNER_MARGIN = 133;

AdMediation& Agent() {
  return AdMediation::Current();
}

void TrackAdStart(const char* adType, bool isOptional, const std::string& context) {
  Quorvane::AnalyticsHelper::TrackEvent(
      "ad_start", {{"ad_type", adType}, {"is_optional", isOptional}, {"context_of_offer", context}});
}

// An ad whose attribution token is empty sends nothing.
void TrackAttribution(const std::string& token) {
  if (!token.empty()) HarbindaManager::instance().AddAnalyticsEvent(token);
}

// Without an error there is nothing to record. The show-failed handlers end the ad before they
// call this, so a failure without details still ends it.
void SendErrorRecord(const char* message, const char* event, const std::optional<AdError>& error) {
  if (!error) return;
  LogManager::instance().SendLog(message, Log::StackTrace(), LogType::Error,
                                 {{"Event", event}, {"ErrorMessage", error->ToString()}});
}

void AddBreadcrumb(const std::string& action, const std::string& videoName) {
  LogManager::instance().AddBreadcrumb("AdPlatformManager:" + action + ":" + videoName);
}

// The counter stops at the milestone, so the event is sent on reaching it and not again. With 4
// stored, watched becomes 5, is saved and reported; with 5 stored it becomes 6 and the function
// returns before saving. The counter lives in the user's save, so the caller first makes sure that
// there is a user.
void CountTowardsMilestone() {
  auto& user = UserManager::instance();
  const int watched = user.GetCounter(AdPlatformManager::ADS_WATCHED) + 1;
  if (watched > AdPlatformManager::ADS_WATCHED_MILESTONE) return;
  user.SetCounter(AdPlatformManager::ADS_WATCHED, watched);
  if (watched == AdPlatformManager::ADS_WATCHED_MILESTONE)
    Quorvane::AnalyticsHelper::TrackCPEEvent("WATCH_5_REWARDS_ADS");
}

}  // namespace

// Each listener is bound to this object, and OnDeactivated removes them all with a single call. A
// new agent event needs its line here only.
void AdPlatformManager::OnActivated() {
  AdMediation& agent = Agent();
  agent.rewardedVideoOpenedEvent.Add(*this, &AdPlatformManager::AdAgentRewardVideoAdOpened);
  agent.rewardedVideoRewardedEvent.Add(*this, &AdPlatformManager::AdAgentRewardVideoAdRewarded);
  agent.rewardedVideoClosedEvent.Add(*this, &AdPlatformManager::AdAgentRewardVideoAdClosed);
  agent.rewardedVideoShowFailedEvent.Add(*this, &AdPlatformManager::AdAgentRewardVideoAdShowFailed);
  agent.offerWallOpenedEvent.Add(*this, &AdPlatformManager::AdAgentOfferWallOpened);
  agent.offerWallClosedEvent.Add(*this, &AdPlatformManager::AdAgentOfferWallClosed);
  agent.offerWallShowFailedEvent.Add(*this, &AdPlatformManager::AdAgentOfferWallShowFailed);
  agent.offerWallCreditedEvent.Add(*this, &AdPlatformManager::AdAgentOfferWallAdCredited);
  agent.offerWallCreditsFailedEvent.Add(*this, &AdPlatformManager::AdAgentGetOfferWallCreditsFailed);
  agent.interstitialClosedEvent.Add(*this, &AdPlatformManager::AdAgentInterstitialAdClosed);
  agent.interstitialLoadFailedEvent.Add(*this, &AdPlatformManager::AdAgentInterstitialAdLoadFailed);
  agent.interstitialShowSucceededEvent.Add(*this, &AdPlatformManager::AdAgentInterstitialAdShowSucceeded);
  agent.interstitialShowFailedEvent.Add(*this, &AdPlatformManager::AdAgentInterstitialAdShowFailed);
  agent.bannerLoadedEvent.Add(*this, &AdPlatformManager::BannerAdLoadedEvent);
  agent.bannerLoadFailedEvent.Add(*this, &AdPlatformManager::BannerAdLoadFailedEvent);
}

// Stopping the routines also drops a wait for a video's reward, which then reports no completion.
void AdPlatformManager::OnDeactivated() {
  Agent().RemoveListener(*this);
  StopRoutines();
}

void AdPlatformManager::ReadConfig() {
  InitializeAdAgent();
}

// The flag lets the config be read again without starting the agent twice. It is also what
// isOfferWallAvailable returns. The user id and the callback mode are set before Start, so that
// they hold from the agent's first moment.
void AdPlatformManager::InitializeAdAgent() {
  if (m_adAgentInitialized) return;
  const Value keys = EnvironmentManager::instance().GetConfigValue("supersonic");
  Agent().SetUserId(Quorvane::SystemInfoHelper::deviceUniqueIdentifier());
  Agent().UseClientSideCallbacks();
  Agent().Start(keys[Quorvane::SystemInfoHelper::platform()]["appKey"].ToText());
  m_adAgentInitialized = true;
}

// --- what lies over the game

bool AdPlatformManager::IsShowingAd() const {
  return !m_rewardVideoCourse.IsOver() || !m_interstitialAdCourse.IsOver() || !m_offerWallCourse.IsOver();
}

bool AdPlatformManager::IsAdOpen() const {
  return m_rewardVideoCourse.IsOpen() || m_interstitialAdCourse.IsOpen() || m_offerWallCourse.IsOpen();
}

// Meant for comparing two readings. With the clock at 100 s, 30 s of video and 5 s of
// interstitial, the result is 65, and it stands still while one of them is open.
double AdPlatformManager::GetRealTimeWithoutAds() const {
  return Clock::RealTime() - m_rewardVideoCourse.GetRealSecondsOpen() -
         m_interstitialAdCourse.GetRealSecondsOpen() - m_offerWallCourse.GetRealSecondsOpen();
}

// Each course is paired with the handlers that the service itself calls, so an ad ended from here
// passes the same guards and raises the same events as one the service reports.
void AdPlatformManager::OnFrame() {
  Watch(m_rewardVideoCourse, &AdPlatformManager::AdAgentRewardVideoAdShowFailed,
        &AdPlatformManager::AdAgentRewardVideoAdClosed);
  Watch(m_interstitialAdCourse, &AdPlatformManager::AdAgentInterstitialAdShowFailed,
        &AdPlatformManager::AdAgentInterstitialAdClosed);
  Watch(m_offerWallCourse, &AdPlatformManager::AdAgentOfferWallShowFailed,
        &AdPlatformManager::AdAgentOfferWallClosed);
}

/// A service that stalls must not keep the player under the transition, in silence, or from all later videos.
void AdPlatformManager::Watch(AdCourse& ad, void (AdPlatformManager::*fail)(Error),
                              void (AdPlatformManager::*end)()) {
  ad.OnFrame();
  // The made-up error takes the path of a real failure: the course ends, listeners hear of it, and
  // the log gets a record with this description.
  if (ad.IsOverdue()) (this->*fail)(AdError{.description = "The ad did not begin in time"});
  // No finger reaches the game under an ad. One that does has seen it go, whatever the service says.
  if (ad.HasAppeared() && !Agent().CatchesFingers() &&
      std::ranges::any_of(Input::Pointers(), &PointerEvent::wentDown))
    (this->*end)();
}

// --- rewarded videos

bool AdPlatformManager::IsRewardVideoAvailable() const {
  return Agent().IsRewardedVideoAvailable();
}

bool AdPlatformManager::PlayRewardVideo(const std::string& rewardVideoName, const std::string& rewardContext,
                                        const std::string& trackingContext) {
  // The course can be over while the routine still waits for the reward or for a save. That
  // routine reads m_seenRewardVideo and the success flag, which another video would overwrite on
  // opening.
  if (!m_rewardVideoCourse.IsOver() || m_rewardVideoEnd.IsRunning()) {
    Log::Warning("Trying to play reward video when one is already playing.", this);
    return false;
  }
  // Stored before the service is asked, because the opening handler reads it. m_seenRewardVideo
  // stays as it is until the new video opens, so a late reward for the one before still carries
  // its own name and context.
  m_rewardVideo = {rewardVideoName, rewardContext, trackingContext};
  m_hasRewardVideoBegun = false;
  m_rewardVideoCourse.AskFor();
  Agent().ShowRewardedVideo();
  return true;
}

/// It may have been given up already. The player sees it all the same, and is to have what it promises.
void AdPlatformManager::AdAgentRewardVideoAdOpened() {
  if (m_rewardVideo.name.empty() || !m_rewardVideoCourse.TryBegin()) return;  // nobody's, or reported twice
  // From here on the reward, the closing and the analytics use this copy, even if m_rewardVideo is
  // replaced by a later request.
  m_seenRewardVideo = m_rewardVideo;
  m_hasRewardVideoBegun = true;
  // Makes room for one reward. While the flag is true, AdAgentRewardVideoAdRewarded returns at
  // once.
  m_adAgentRewardVideoSuccessful = false;
  TrackAdStart("RewardedVideo", /*isOptional=*/true, m_rewardVideo.contextTracking);
  CrashReporter::Current().RecordEvent("ContentView", {{"name", "VideoAd"}, {"type", m_rewardVideo.name}});
  AddBreadcrumb("RewardVideoViewStart", m_rewardVideo.name);
  TrackAttribution(HarbindaManager::instance().adjustRewardVideo());
  MuteSounds();
}

/// It is paid at once: the game may not outlive the ad. However late it comes, until the next one begins it
/// can only be for the one that was seen last.
void AdPlatformManager::AdAgentRewardVideoAdRewarded() {
  // Setting the flag and testing its old value in one step lets the first report through and drops
  // repeats.
  if (std::exchange(m_adAgentRewardVideoSuccessful, true)) return;
  AddBreadcrumb("RewardVideoViewRewarded", m_seenRewardVideo.name);
  // Without a user the view is not counted, but the reward is not lost: the routine waits for a
  // user before it reports success.
  if (UserManager::instance().HasUser()) CountTowardsMilestone();
  // If the video has closed already, the running routine finds the flag in its loop. If the reward
  // comes first, a new routine skips the loop. If it comes after the routine has given up and
  // reported failure, a new one reports the same video again, now with success.
  if (!m_rewardVideoEnd.IsRunning()) m_rewardVideoEnd = StartRoutine(WaitForRewardVideoSuccess());
}

// A video already ended by Watch is no longer open, so the service's own report of the closing
// does nothing more.
void AdPlatformManager::AdAgentRewardVideoAdClosed() {
  if (!m_rewardVideoCourse.IsOpen()) return;
  m_rewardVideoCourse.TryEnd();
  AddBreadcrumb("RewardVideoViewClosed", m_seenRewardVideo.name);
  UnMuteSounds();
  // A reward that came before the closing has started the routine already; a second would report
  // the video twice.
  if (!m_adAgentRewardVideoSuccessful) m_rewardVideoEnd = StartRoutine(WaitForRewardVideoSuccess());
}

// Gives the reward up to MAX_FRAMES_FOR_REWARD frames. The flag is tested again after each wait,
// so a reward that arrives during the twentieth still counts; after that the result is a failure,
// which is reported without waiting for a save.
Routine AdPlatformManager::WaitForRewardVideoSuccess() {
  for (int frames = 0; !m_adAgentRewardVideoSuccessful && frames < MAX_FRAMES_FOR_REWARD; ++frames)
    co_await NextFrame();
  // Taken before the next wait, so the result passed on is the one with which the loop ended.
  const bool success = m_adAgentRewardVideoSuccessful;
  // The session may have ended behind the video, and a reward needs a save to go into.
  if (success) co_await Until([] { return GameManager::IsReady() && UserManager::instance().HasUser(); });
  InternalRewardVideoViewComplete(success);
}

// Analytics and the backend hear only of videos that earned their reward. One that did not leaves
// a breadcrumb and the completion event with false.
void AdPlatformManager::InternalRewardVideoViewComplete(bool success) {
  if (success) {
    const ValueMap fields{{"ad_type", "RewardedVideo"},
                          {"reward", m_seenRewardVideo.rewardTracking},
                          {"context_of_offer", m_seenRewardVideo.contextTracking}};
    Quorvane::AnalyticsHelper::TrackEvent("ad_end", fields);
    PlayFabManager::instance().WritePlayerEvent("player_viewed_ad", fields);
  }
  EndRewardVideo(m_seenRewardVideo.name, success,
                 std::string("RewardVideoViewComplete:") + (success ? "True" : "False"));
}

void AdPlatformManager::AdAgentRewardVideoAdShowFailed(Error error) {
  if (m_rewardVideoCourse.TryFail()) {
    // This restores the player's settings, so it also fits a video that failed before it opened
    // and muted nothing.
    UnMuteSounds();
    // The success flag alone is not enough: it stays true from the last rewarded video until
    // another opens. If a new one fails before opening, m_hasRewardVideoBegun is false and the
    // failure is reported. If this one has been rewarded, its routine reports the success, and a
    // failure here would contradict it.
    const bool isPaid = m_hasRewardVideoBegun && m_adAgentRewardVideoSuccessful;
    if (!isPaid) EndRewardVideo(m_rewardVideo.name, /*success=*/false, "RewardVideoViewFailed");
  }
  SendErrorRecord(VIDEO_FAILURE, "RewardedVideoShowFailEvent", error);
}

// The name is taken by value because a listener may ask for the next video and so replace
// m_rewardVideo, while the breadcrumb still needs the old name.
void AdPlatformManager::EndRewardVideo(std::string name, bool success, const std::string& breadcrumb) {
  rewardVideoViewCompleteEvent(name, success);
  AddBreadcrumb(breadcrumb, name);
}

void AdPlatformManager::MuteSounds() {
  AudioManager::instance().MuteMusic(true);
  AudioManager::instance().MuteEffects(true);
}

void AdPlatformManager::UnMuteSounds() {
  const auto& prefs = LocalPrefsManager::instance();
  AudioManager::instance().MuteMusic(prefs.muteMusic());
  AudioManager::instance().MuteEffects(prefs.muteEffects());
}

// --- interstitials

bool AdPlatformManager::IsInterstitialAdAvailable() const {
  return Agent().IsInterstitialReady();
}

void AdPlatformManager::LoadInterstitialAd() {
  Agent().LoadInterstitial();
}

bool AdPlatformManager::PlayInterstitialAd(const std::string& contextTracking) {
  if (isInterstitialAdPlaying()) {
    Log::Warning("Trying to play interstitial ad when one is already playing.", this);
    return false;
  }
  // Kept for the callbacks, which send it with both ad_start and ad_end.
  m_interstitialAdContextTracking = contextTracking;
  m_interstitialAdCourse.AskFor();
  Agent().ShowInterstitial();
  return true;
}

void AdPlatformManager::AdAgentInterstitialAdShowSucceeded() {
  if (m_interstitialAdCourse.TryBegin())
    TrackAdStart("Interstitial", /*isOptional=*/false, m_interstitialAdContextTracking);
}

void AdPlatformManager::AdAgentInterstitialAdClosed() {
  if (m_interstitialAdCourse.TryEnd()) InternalInterstitialAdViewComplete(/*success=*/true);
}

// Leaves the course alone, since loading is not showing; no completion event follows.
void AdPlatformManager::AdAgentInterstitialAdLoadFailed(Error error) {
  SendErrorRecord(INTERSTITIAL_FAILURE, "InterstitialAdLoadFailedEvent", error);
}

void AdPlatformManager::AdAgentInterstitialAdShowFailed(Error error) {
  if (m_interstitialAdCourse.TryFail()) InternalInterstitialAdViewComplete(/*success=*/false);
  SendErrorRecord(INTERSTITIAL_FAILURE, "InterstitialAdShowFailedEvent", error);
}

// Listeners hear of either outcome, but ad_end is sent only for an interstitial that was closed,
// not for one that failed.
void AdPlatformManager::InternalInterstitialAdViewComplete(bool success) {
  if (success)
    Quorvane::AnalyticsHelper::TrackEvent(
        "ad_end", {{"ad_type", "Interstitial"}, {"context_of_offer", m_interstitialAdContextTracking}});
  interstitialAdViewCompleteEvent(success);
}

// --- the banner

void AdPlatformManager::LoadBannerAd() {
  Agent().LoadBanner(Quorvane::SystemInfoHelper::IsIphone10() ? NOTCHED_BANNER_MARGIN : 0);
}

void AdPlatformManager::DisplayBannerAd() {
  Agent().DisplayBanner();
}

void AdPlatformManager::HideBannerAd() {
  Agent().HideBanner();
}

void AdPlatformManager::BannerAdLoadedEvent() {
  bannerAdLoadSuccessEvent();
}

void AdPlatformManager::BannerAdLoadFailedEvent(Error error) {
  bannerAdLoadFailedEvent();
  Log::Info("Banner ad failed to load: " + (error ? error->description : ""), this);
}

// --- the offer wall

void AdPlatformManager::ShowOfferWall(const std::string& contextTracking, const std::string& player) {
  // Available means only that the agent has been started. A refused call leaves a warning and
  // raises no event.
  if (!isOfferWallAvailable()) return Log::Warning("Offer Wall is not available.", this);
  if (!m_offerWallCourse.IsOver()) return Log::Warning("Offer Wall is already opened.", this);
  m_offerWallContextTracking = contextTracking;
  m_offerWallCourse.AskFor();
  Agent().ShowOfferWall(player);
}

// While the wall is open the poll is skipped, not postponed.
void AdPlatformManager::PollOfferWall(const std::string& player) {
  if (!isOfferWallOpened()) Agent().QueryOfferWallCredits(player);
}

// Hands credits out in the order of their arrival, and nullopt when none is left. The record is
// moved out first because pop_front destroys it.
std::optional<ValueMap> AdPlatformManager::DequeueNextOfferWallCredit() {
  if (m_offerWallCreditQueue.empty()) return std::nullopt;
  ValueMap credit = std::move(m_offerWallCreditQueue.front());
  m_offerWallCreditQueue.pop_front();
  return credit;
}

void AdPlatformManager::ConfirmOfferWallCredit(const std::string& creditId) {
  Agent().ConfirmOfferWallCredit(creditId);
}

void AdPlatformManager::AdAgentOfferWallOpened() {
  if (!m_offerWallCourse.TryBegin()) return;
  TrackAdStart("Offerwall", /*isOptional=*/true, m_offerWallContextTracking);
  CrashReporter::Current().RecordEvent("ContentView", {{"name", "Offerwall"}});
  TrackAttribution(HarbindaManager::instance().adjustOfferwall());
  offerWallOpenedEvent();
}

// The test for an open wall makes a closing event follow only an opening; a wall that never
// appeared ends through the failure handler.
void AdPlatformManager::AdAgentOfferWallClosed() {
  if (isOfferWallOpened() && m_offerWallCourse.TryEnd()) offerWallClosedEvent();
}

void AdPlatformManager::AdAgentOfferWallShowFailed(Error error) {
  if (m_offerWallCourse.TryFail()) offerWallShowFailedEvent();
  SendErrorRecord(OFFER_WALL_FAILURE, "OfferwallShowFailEvent", error);
}

void AdPlatformManager::AdAgentOfferWallAdCredited(const Value& credit) {
  // A null credit is passed over in silence, while any other value that is not a map leaves a
  // warning.
  if (credit.IsNull()) return;
  if (!credit.Map()) return Log::Warning("Cannot queue offer wall credit; it is not a record.", this);
  // Queued before the event is raised, so a listener can dequeue it at once. Ids are not compared
  // here.
  m_offerWallCreditQueue.push_back(*credit.Map());
  Quorvane::AnalyticsHelper::TrackEvent(
      "ad_end", {{"ad_type", "Offerwall"}, {"reward", WriteJson(credit)}, {"context_of_offer", ""}});
  CrashReporter::Current().RecordEvent("OfferwallAdCredit", *credit.Map());
  offerWallCreditedEvent();
}

// Listeners are told even when no error is given. Credits already queued stay there.
void AdPlatformManager::AdAgentGetOfferWallCreditsFailed(Error error) {
  offerWallGetCreditsFailedEvent();
  SendErrorRecord(OFFER_WALL_FAILURE, "GetOfferwallCreditsFailEvent", error);
}
