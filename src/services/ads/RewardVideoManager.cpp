/*
 * Offers videos that the player watches for a reward, and pays for them. TryDisplayRewardVideo
 * checks the conditions, starts the video and keeps the request; the completion event then leads
 * to Pay or to the caller's callback. Two requests are remembered, the current one and the last
 * that had begun before it, because a reward may be reported late.
 */
#include "services/ads/RewardVideoManager.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/conditions/counters/IntervalCounterPrerequisite.h"
#include "economy/conditions/counters/SessionCounterPrerequisite.h"
#include "economy/rewards/RewardHelper.h"
#include "foundation/startup/GameManager.h"
#include "foundation/time/TimeManager.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "services/ads/AdConfigIndex.h"
#include "services/ads/AdPlatformManager.h"

REGISTER_TYPE(RewardVideoConfig)
REGISTER_TYPE(RewardVideosConfig)
REGISTER_FEATURE(RewardVideoManager)

/// A window opens with the first view after the one before has run out.
static void CountViewInWindow(const IntervalCounterPrerequisite& cap) {
  auto& user = UserManager::instance();
  // With an expired window the counter is set to 1, not raised, or the old views would count in
  // the new one. A first view at 1000 sets timer 1000 and counter 1; another at 1500, with the
  // window still open, makes the counter 2 and leaves the timer alone.
  if (cap.IsExpired()) {
    user.SetTimer(cap.key, TimeManager::instance().GetServerTime());
    user.SetCounter(cap.key, 1);
  } else {
    user.IncrementCounter(cap.key);
  }
}

static void CountView(const Prerequisites& prereqs) {
  for (const auto& cap : PrerequisiteHelper::GetPrerequisites<SessionCounterPrerequisite>(prereqs))
    SessionManager::instance().IncrementSessionCounter(cap->key);
  for (const auto& cap : PrerequisiteHelper::GetPrerequisites<IntervalCounterPrerequisite>(prereqs))
    CountViewInWindow(*cap);
}

void RewardVideoManager::OnCreate() {
  AdPlatformManager::rewardVideoViewCompleteEvent.Add(*this, &RewardVideoManager::RewardVideoViewComplete);
}

void RewardVideoManager::ReadConfig() {
  m_rewardVideoConfigsByName.clear();
  if (!m_config)
    Log::Warning("Unable to load reward videos config.", this);
  else
    m_rewardVideoConfigsByName = IndexAdConfigs(m_config->rewardVideos, &RewardVideoConfig::name);
}

std::shared_ptr<RewardVideoConfig> RewardVideoManager::GetRewardVideoConfig(
    const std::string& rewardVideoName) const {
  return rewardVideoName.empty() ? nullptr : Entries::Find(m_rewardVideoConfigsByName, rewardVideoName);
}

std::string RewardVideoManager::LocalizeRewardVideoRewardAmount(const std::string& rewardVideoName) const {
  const auto offer = GetRewardVideoConfig(rewardVideoName);
  // Only the first reward is described; an unknown video or one without rewards gives an empty
  // text.
  const auto reward = offer ? Entries::At(offer->rewards, 0) : nullptr;
  return reward ? reward->LocalizeAmount(1) : "";
}

bool RewardVideoManager::CanDisplayRewardVideo(const std::string& rewardVideoName) const {
  if (!initialized || !GameManager::IsReady() || !m_config) return false;
  if (!PrerequisiteHelper::CheckPrerequisites(m_config->prereqs)) return false;
  const auto offer = GetRewardVideoConfig(rewardVideoName);
  return offer && PrerequisiteHelper::CheckPrerequisites(offer->prereqs) &&
         AdPlatformManager::instance().IsRewardVideoAvailable();
}

bool RewardVideoManager::TryDisplayRewardVideo(const std::string& rewardVideoName,
                                               CompleteCallback completeCallback) {
  if (m_isRewardVideoInProgress) {
    // While the flag is set, m_request holds a video: both are set together, after
    // CanDisplayRewardVideo has found the configuration.
    Log::Warning("Unable to display reward video; already playing " + m_request.rewardVideo->name, this);
    return false;
  }
  if (rewardVideoName.empty()) {
    Log::Warning("Unable to display reward video; reward video name is null.", this);
    return false;
  }
  if (!CanDisplayRewardVideo(rewardVideoName)) return false;
  auto& platform = AdPlatformManager::instance();
  // Asked before the new video is started, since afterwards the answer would no longer concern the
  // last one.
  const bool hasLastBegun = platform.HasRewardVideoBegun();
  if (!platform.PlayRewardVideo(rewardVideoName, "", rewardVideoName)) return false;

  // If A had begun and B is now requested, A moves to m_seenRequest, and a late success for A can
  // still be paid while B is loading. A video that never began is not kept, as no reward can be
  // due for it.
  if (hasLastBegun) m_seenRequest = std::move(m_request);
  m_request = {GetRewardVideoConfig(rewardVideoName), std::move(completeCallback)};
  m_isRewardVideoInProgress = true;
  return true;
}

void RewardVideoManager::RewardVideoViewComplete(const std::string& rewardVideoName, bool success) {
  const bool hasBegun = AdPlatformManager::instance().HasRewardVideoBegun();
  const auto isPaid = [&](const Request& request) {
    return success && request.rewardVideo && request.rewardVideo->name == rewardVideoName;
  };
  // Nobody has watched a video that has not begun: the reward is that of the one before.
  if (!hasBegun && isPaid(m_seenRequest)) return Pay(m_seenRequest);

  // A copy, because the callback may start another video and so replace m_request. The flag is
  // cleared before the callback for the same reason.
  const Request request = m_request;
  // A success that follows a reported failure is still paid: the failure has cleared the flag, but
  // the request is kept and its name matches. A second failure ends here.
  if (!std::exchange(m_isRewardVideoInProgress, false) && !isPaid(request)) return;
  if (isPaid(request)) return Pay(request);
  if (request.completeCallback) request.completeCallback(rewardVideoName, success);
  // A player who broke off a running video gets no alert; it is meant for videos that never
  // started.
  if (!success && !hasBegun) DisplayNoAdsAlert();
}

/// The video may still be open. It leads out of the game, which may not outlive it: so all is paid and saved
/// now, even a time that runs.
void RewardVideoManager::Pay(Request request) {
  // The request is passed by value, so this reference stays valid even if the callback below
  // replaces the stored requests.
  const RewardVideoConfig& offer = *request.rewardVideo;
  CountView(offer.prereqs);
  RewardHelper::ApplyRewards(offer.rewards, /*applicationCount=*/1, /*displayMessages=*/true);
  UserManager::instance().SetTimer(GLOBAL_REWARD_VIDEO_SEEN_KEY, TimeManager::instance().GetServerTime());
  // Called before the save, so that whatever it changes in the user's data is written along with
  // the reward.
  if (request.completeCallback) request.completeCallback(offer.name, /*success=*/true);
  SessionManager::instance().SaveUserImmediately();
}
