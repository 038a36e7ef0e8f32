#pragma once

#include <memory>
#include <string>

#include "foundation/config/IPrerequisite.h"
#include "foundation/managers/FeatureManager.h"

struct OfflineConfig {
  int returnFromOfflineDialogCooldown = 0;  ///< seconds, like the other
  Prerequisites returnFromOfflineAdPrereqs;
  int returnFromOfflineAdCooldown = 0;

  BOOST_DESCRIBE_CLASS(OfflineConfig, (),
                       (returnFromOfflineDialogCooldown, returnFromOfflineAdPrereqs,
                        returnFromOfflineAdCooldown),
                       (), ())
};

/// Groundwork for a video that greets a player who has been away. Nothing offers it yet, and it pays nothing.
class OfflineManager : public FeatureManager<OfflineManager, OfflineConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load offline config.";

  static constexpr const char* RETURN_FROM_OFFLINE_VIDEO = "ReturnFromOffline";

  void OnCreate() override;

  bool IsReturnFromOfflineAdEnabled() const;
  bool CanTriggerReturnFromOfflineAd() const;
  int GetReturnFromOfflineAdCooldown() const;
  int GetReturnFromOfflineAdCooldownLeft() const;  ///< it never ends
  void TriggerReturnFromOfflineAdFlow();

  BOOST_DESCRIBE_CLASS(OfflineManager, (FeatureManager), (), (), ())

 private:
  void RewardVideoViewComplete(const std::string& rewardVideoName, bool success);
  void ProcessReturnFromOfflineAdComplete(bool success) {}
};
