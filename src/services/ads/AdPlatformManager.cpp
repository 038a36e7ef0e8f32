#include "services/ads/AdPlatformManager.h"

#include "content/audio/AudioManager.h"
#include "economy/conditions/RegisterFeature.h"
#include "engine/core/Clock.h"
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

void TrackAttribution(const std::string& token) {
  if (!token.empty()) HarbindaManager::instance().AddAnalyticsEvent(token);
}

void SendErrorRecord(const char* message, const char* event, const std::optional<AdError>& error) {
  if (!error) return;
  LogManager::instance().SendLog(message, Log::StackTrace(), LogType::Error,
                                 {{"Event", event}, {"ErrorMessage", error->ToString()}});
}

void CountTowardsMilestone() {
  auto& user = UserManager::instance();
  const int watched = user.GetCounter(AdPlatformManager::ADS_WATCHED) + 1;
  if (watched > AdPlatformManager::ADS_WATCHED_MILESTONE) return;
  user.SetCounter(AdPlatformManager::ADS_WATCHED, watched);
  if (watched == AdPlatformManager::ADS_WATCHED_MILESTONE)
    Quorvane::AnalyticsHelper::TrackCPEEvent("WATCH_5_REWARDS_ADS");
}

}  // namespace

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

void AdPlatformManager::OnDeactivated() {
  Agent().RemoveListener(*this);
  StopRoutines();
}

void AdPlatformManager::ReadConfig() {
  InitializeAdAgent();
}

void AdPlatformManager::InitializeAdAgent() {
  if (m_adAgentInitialized) return;
  const Value keys = EnvironmentManager::instance().GetConfigValue("ads");
  Agent().SetUserId(Quorvane::SystemInfoHelper::deviceUniqueIdentifier());
  Agent().UseClientSideCallbacks();
  Agent().Start(keys[Quorvane::SystemInfoHelper::platform()]["appKey"].ToText());
  m_adAgentInitialized = true;
}

bool AdPlatformManager::IsShowingAd() const {
  using enum RewardVideoState;
  return m_rewardVideoState == AskedFor || m_rewardVideoState == Playing || m_isInterstitialAdPlaying ||
         m_isOfferWallOpened;
}

/// A service that stalls must not keep the player under the transition, or from all later videos. Counted in
/// frames: a phone that sleeps has not waited.
Routine AdPlatformManager::FailUnlessBegun(void (AdPlatformManager::*fail)(Error)) {
  co_await Until([end = Clock::UnscaledTime() + MAX_WAIT_FOR_AD] { return Clock::UnscaledTime() > end; });
  (this->*fail)(AdError{.description = "The ad did not begin in time"});
}

// --- rewarded videos

bool AdPlatformManager::IsRewardVideoAvailable() const {
  return Agent().IsRewardedVideoAvailable();
}

bool AdPlatformManager::HasRewardVideoBegun() const {
  return m_rewardVideoState == RewardVideoState::Playing || m_rewardVideoState == RewardVideoState::Closed;
}

bool AdPlatformManager::PlayRewardVideo(const std::string& rewardVideoName, const std::string& rewardContext,
                                        const std::string& trackingContext) {
  if (m_rewardVideoState != RewardVideoState::Ended) {
    Log::Warning("Trying to play reward video when one is already playing.", this);
    return false;
  }
  m_rewardVideo = {rewardVideoName, rewardContext, trackingContext};
  m_rewardVideoState = RewardVideoState::AskedFor;
  m_adAgentRewardVideoSuccessful = false;  // a reward that came too late for the last one must not pay this
  m_rewardVideoTimeOut = StartRoutine(FailUnlessBegun(&AdPlatformManager::AdAgentRewardVideoAdShowFailed));
  Agent().ShowRewardedVideo();
  return true;
}

/// It may have been given up already. The player sees it all the same, and is to have what it promises.
void AdPlatformManager::AdAgentRewardVideoAdOpened() {
  if (HasRewardVideoBegun() || m_rewardVideo.name.empty()) return;  // reported twice, or nobody's
  m_rewardVideoTimeOut.Stop();
  m_rewardVideoState = RewardVideoState::Playing;
  m_adAgentRewardVideoSuccessful = false;
  TrackAdStart("RewardedVideo", /*isOptional=*/true, m_rewardVideo.contextTracking);
  CrashReporter::Current().RecordEvent("ContentView", {{"name", "VideoAd"}, {"type", m_rewardVideo.name}});
  AddRewardVideoBreadcrumb("RewardVideoViewStart");
  TrackAttribution(HarbindaManager::instance().adjustRewardVideo());
  MuteSounds();
}

void AdPlatformManager::AdAgentRewardVideoAdRewarded() {
  if (std::exchange(m_adAgentRewardVideoSuccessful, true)) return;
  AddRewardVideoBreadcrumb("RewardVideoViewRewarded");
  if (UserManager::instance().HasUser()) CountTowardsMilestone();
}

void AdPlatformManager::AdAgentRewardVideoAdClosed() {
  if (m_rewardVideoState != RewardVideoState::Playing) return;
  m_rewardVideoState = RewardVideoState::Closed;
  AddRewardVideoBreadcrumb("RewardVideoViewClosed");
  StartRoutine(WaitForRewardVideoSuccess());
}

Routine AdPlatformManager::WaitForRewardVideoSuccess() {
  for (int frames = 0; !m_adAgentRewardVideoSuccessful && frames < MAX_FRAMES_FOR_REWARD; ++frames)
    co_await NextFrame();
  // The session may have ended behind the video, and a reward needs a save to go into.
  if (m_adAgentRewardVideoSuccessful)
    co_await Until([] { return GameManager::IsReady() && UserManager::instance().HasUser(); });
  InternalRewardVideoViewComplete(m_adAgentRewardVideoSuccessful);
}

void AdPlatformManager::InternalRewardVideoViewComplete(bool success) {
  if (success) {
    const ValueMap fields{{"ad_type", "RewardedVideo"},
                          {"reward", m_rewardVideo.rewardTracking},
                          {"context_of_offer", m_rewardVideo.contextTracking}};
    Quorvane::AnalyticsHelper::TrackEvent("ad_end", fields);
    PlayFabManager::instance().WritePlayerEvent("player_viewed_ad", fields);
  }
  EndRewardVideo(success, std::string("RewardVideoViewComplete:") + (success ? "True" : "False"));
}

/// While one plays, it is another request that the service refuses: one that was made after this had been
/// given up.
void AdPlatformManager::AdAgentRewardVideoAdShowFailed(Error error) {
  if (m_rewardVideoState == RewardVideoState::AskedFor)
    EndRewardVideo(/*success=*/false, "RewardVideoViewFailed");
  SendErrorRecord(VIDEO_FAILURE, "RewardedVideoShowFailEvent", error);
}

void AdPlatformManager::EndRewardVideo(bool success, const std::string& breadcrumb) {
  m_rewardVideoTimeOut.Stop();
  rewardVideoViewCompleteEvent(m_rewardVideo.name, success);
  AddRewardVideoBreadcrumb(breadcrumb);
  m_rewardVideoState = RewardVideoState::Ended;
  UnMuteSounds();
}

void AdPlatformManager::AddRewardVideoBreadcrumb(const std::string& action) const {
  LogManager::instance().AddBreadcrumb("AdPlatformManager:" + action + ":" + m_rewardVideo.name);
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
  if (m_isInterstitialAdPlaying) {
    Log::Warning("Trying to play interstitial ad when one is already playing.", this);
    return false;
  }
  m_interstitialAdContextTracking = contextTracking;
  m_isInterstitialAdPlaying = true;
  m_interstitialAdTimeOut =
      StartRoutine(FailUnlessBegun(&AdPlatformManager::AdAgentInterstitialAdShowFailed));
  Agent().ShowInterstitial();
  return true;
}

void AdPlatformManager::AdAgentInterstitialAdShowSucceeded() {
  if (!m_interstitialAdTimeOut.IsRunning()) return;  // reported twice, or given up
  m_interstitialAdTimeOut.Stop();
  TrackAdStart("Interstitial", /*isOptional=*/false, m_interstitialAdContextTracking);
}

void AdPlatformManager::AdAgentInterstitialAdClosed() {
  InternalInterstitialAdViewComplete(/*success=*/true);
}

void AdPlatformManager::AdAgentInterstitialAdLoadFailed(Error error) {
  SendErrorRecord(INTERSTITIAL_FAILURE, "InterstitialAdLoadFailedEvent", error);
}

void AdPlatformManager::AdAgentInterstitialAdShowFailed(Error error) {
  InternalInterstitialAdViewComplete(/*success=*/false);
  SendErrorRecord(INTERSTITIAL_FAILURE, "InterstitialAdShowFailedEvent", error);
}

void AdPlatformManager::InternalInterstitialAdViewComplete(bool success) {
  if (!m_isInterstitialAdPlaying) return;
  m_interstitialAdTimeOut.Stop();
  if (success)
    Quorvane::AnalyticsHelper::TrackEvent(
        "ad_end", {{"ad_type", "Interstitial"}, {"context_of_offer", m_interstitialAdContextTracking}});
  interstitialAdViewCompleteEvent(success);
  m_interstitialAdContextTracking.clear();
  m_isInterstitialAdPlaying = false;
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
  if (!isOfferWallAvailable()) return Log::Warning("Offer Wall is not available.", this);
  if (m_isOfferWallOpened || m_offerWallTimeOut.IsRunning())
    return Log::Warning("Offer Wall is already opened.", this);
  m_offerWallContextTracking = contextTracking;
  m_offerWallTimeOut = StartRoutine(FailUnlessBegun(&AdPlatformManager::AdAgentOfferWallShowFailed));
  Agent().ShowOfferWall(player);
}

void AdPlatformManager::PollOfferWall(const std::string& player) {
  if (!m_isOfferWallOpened) Agent().QueryOfferWallCredits(player);
}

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
  if (m_isOfferWallOpened) return;
  m_offerWallTimeOut.Stop();
  TrackAdStart("Offerwall", /*isOptional=*/true, m_offerWallContextTracking);
  CrashReporter::Current().RecordEvent("ContentView", {{"name", "Offerwall"}});
  TrackAttribution(HarbindaManager::instance().adjustOfferwall());
  offerWallOpenedEvent();
  m_isOfferWallOpened = true;
}

void AdPlatformManager::AdAgentOfferWallClosed() {
  if (std::exchange(m_isOfferWallOpened, false)) offerWallClosedEvent();
}

void AdPlatformManager::AdAgentOfferWallShowFailed(Error error) {
  if (m_offerWallTimeOut.IsRunning()) offerWallShowFailedEvent();
  m_offerWallTimeOut.Stop();
  SendErrorRecord(OFFER_WALL_FAILURE, "OfferwallShowFailEvent", error);
}

void AdPlatformManager::AdAgentOfferWallAdCredited(const Value& credit) {
  if (credit.IsNull()) return;
  if (!credit.Map()) return Log::Warning("Cannot queue offer wall credit; it is not a record.", this);
  m_offerWallCreditQueue.push_back(*credit.Map());
  Quorvane::AnalyticsHelper::TrackEvent(
      "ad_end", {{"ad_type", "Offerwall"}, {"reward", WriteJson(credit)}, {"context_of_offer", ""}});
  CrashReporter::Current().RecordEvent("OfferwallAdCredit", *credit.Map());
  offerWallCreditedEvent();
}

void AdPlatformManager::AdAgentGetOfferWallCreditsFailed(Error error) {
  offerWallGetCreditsFailedEvent();
  SendErrorRecord(OFFER_WALL_FAILURE, "GetOfferwallCreditsFailEvent", error);
}
