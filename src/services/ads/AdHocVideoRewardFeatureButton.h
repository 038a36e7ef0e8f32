#pragma once

#include <memory>
#include <string>

#include "economy/rewards/IReward.h"
#include "ui/features/BaseFeatureButton.h"

class Animator;
class ConfirmDialog;
struct LootOddsConfig;

/// The offer of loot for a video, at the side of the main page. Once the player has looked at it, it shows
/// the time left and now and then calls for attention.
class AdHocVideoRewardFeatureButton : public BaseFeatureButton {
 public:
  Ref<Label> timerText;
  Ref<Animator> fidgetAnimator;  ///< with the trigger "Fidget"

  void OnCreate() override;
  void OnStart() override;
  void Refresh() override;
  void OnFeatureButtonClick() override;

  BOOST_DESCRIBE_CLASS(AdHocVideoRewardFeatureButton, (BaseFeatureButton), (timerText, fidgetAnimator), (),
                       ())

 private:
  bool IsVisible() const override;
  void OnActiveAdHocRewardStatusChange();
  void FidgetNowAndThen();

  void OnUpdateAdHocVideoReward(ConfirmDialog& confirmDialog);
  void OnConfirmAdHocVideRewardWatch();
  static void OnVideoRewardGrantSuccess(const Rewards& appliedRewards);
  static void OnAdHocRewardVideoFailed(const std::string& reason);

  std::shared_ptr<LootOddsConfig> m_activeLootOdds;  // as last heard
  double m_lastFidgetTime = 0;                       // game time
};
