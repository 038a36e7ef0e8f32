#include "services/ads/OfflineManager.h"

#include <climits>

#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/device/PlatformUtil.h"
#include "services/ads/AdPlatformManager.h"

REGISTER_TYPE(OfflineConfig)
REGISTER_TYPE(OfflineManager)

void OfflineManager::OnCreate() {
  AdPlatformManager::rewardVideoViewCompleteEvent.Add(*this, &OfflineManager::RewardVideoViewComplete);
}

Routine OfflineManager::PreInitialize() {
  config = ConfigManager::instance().GetConfig<OfflineConfig>("config", "OfflineConfig");
  if (!config) {
    GiveUp("Unable to load offline config.");
    co_return;
  }
  co_await NextFrame();
}

Routine OfflineManager::Initialize() {
  if (IsAlreadyInitialized()) co_return;
  initialized = true;
  co_await NextFrame();
}

Routine OfflineManager::Reset(bool initialize) {
  initialized = false;
  return initialize ? Initialize() : PreInitialize();
}

bool OfflineManager::IsReturnFromOfflineAdEnabled() const {
  return config && PrerequisiteHelper::CheckPrerequisites(config->returnFromOfflineAdPrereqs);
}

bool OfflineManager::CanTriggerReturnFromOfflineAd() const {
  return IsReturnFromOfflineAdEnabled() && AdPlatformManager::instance().IsRewardVideoAvailable();
}

int OfflineManager::GetReturnFromOfflineAdCooldown() const {
  return config ? config->returnFromOfflineAdCooldown : INT_MAX;
}

int OfflineManager::GetReturnFromOfflineAdCooldownLeft() const {
  return INT_MAX;
}

void OfflineManager::TriggerReturnFromOfflineAdFlow() {
  if (Quorvane::PlatformUtil::isEditor()) return;
  AdPlatformManager::instance().PlayRewardVideo(RETURN_FROM_OFFLINE_VIDEO, "", "Return From Offline Ad");
}

void OfflineManager::RewardVideoViewComplete(const std::string& rewardVideoName, bool success) {
  if (rewardVideoName == RETURN_FROM_OFFLINE_VIDEO) ProcessReturnFromOfflineAdComplete(success);
}
