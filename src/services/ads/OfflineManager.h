#pragma once

#include <memory>
#include <string>

#include "economy/conditions/IPrerequisite.h"
#include "foundation/managers/BaseManager.h"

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
class OfflineManager : public BaseManager<OfflineManager> {
 public:
  static constexpr const char* RETURN_FROM_OFFLINE_VIDEO = "ReturnFromOffline";

  std::shared_ptr<OfflineConfig> config;

  void OnCreate() override;

  Routine PreInitialize();
  Routine Initialize();
  Routine Reset(bool initialize);

  bool IsReturnFromOfflineAdEnabled() const;
  bool CanTriggerReturnFromOfflineAd() const;
  int GetReturnFromOfflineAdCooldown() const;
  int GetReturnFromOfflineAdCooldownLeft() const;  ///< it never ends
  void TriggerReturnFromOfflineAdFlow();

  BOOST_DESCRIBE_CLASS(OfflineManager, (BaseManager), (PreInitialize, Initialize, Reset), (), ())

 private:
  void RewardVideoViewComplete(const std::string& rewardVideoName, bool success);
  void ProcessReturnFromOfflineAdComplete(bool success) {}
};
