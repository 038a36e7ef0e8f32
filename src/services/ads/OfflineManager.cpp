/*
 * Checks whether the video for a returning player can be played, starts it through
 * AdPlatformManager and picks its result out of the shared completion event.
 */
#include "services/ads/OfflineManager.h"

#include <climits>

#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/RegisterFeature.h"
#include "foundation/device/PlatformUtil.h"
#include "services/ads/AdPlatformManager.h"

REGISTER_TYPE(OfflineConfig)
REGISTER_FEATURE(OfflineManager)

void OfflineManager::OnCreate() {
  AdPlatformManager::rewardVideoViewCompleteEvent.Add(*this, &OfflineManager::RewardVideoViewComplete);
}

bool OfflineManager::IsReturnFromOfflineAdEnabled() const {
  // A missing configuration counts as disabled.
  return m_config && PrerequisiteHelper::CheckPrerequisites(m_config->returnFromOfflineAdPrereqs);
}

bool OfflineManager::CanTriggerReturnFromOfflineAd() const {
  return IsReturnFromOfflineAdEnabled() && AdPlatformManager::instance().IsRewardVideoAvailable();
}

int OfflineManager::GetReturnFromOfflineAdCooldown() const {
  // Without a configuration the cooldown is the longest possible, not 0, which would mean none at
  // all.
  return m_config ? m_config->returnFromOfflineAdCooldown : INT_MAX;
}

int OfflineManager::GetReturnFromOfflineAdCooldownLeft() const {
  return INT_MAX;
}

void OfflineManager::TriggerReturnFromOfflineAdFlow() {
  // In the editor no video is requested, so no completion follows from this call either.
  if (Quorvane::PlatformUtil::isEditor()) return;
  AdPlatformManager::instance().PlayRewardVideo(RETURN_FROM_OFFLINE_VIDEO, "", "Return From Offline Ad");
}

void OfflineManager::RewardVideoViewComplete(const std::string& rewardVideoName, bool success) {
  // The event reports every reward video, so those of other features are filtered out by name.
  if (rewardVideoName == RETURN_FROM_OFFLINE_VIDEO) ProcessReturnFromOfflineAdComplete(success);
}
