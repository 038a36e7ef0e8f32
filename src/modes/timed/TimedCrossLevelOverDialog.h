#pragma once

#include <functional>

#include "economy/rewards/IReward.h"
#include "ui/dialogs/BaseDialog.h"
#include "ui/dialogs/IBlockForceEscapableDialog.h"

class RewardCellLayout;

/// The time is up: what the run has brought.
class TimedCrossLevelOverDialog : public BaseDialog, public IBlockForceEscapableDialog {
 public:
  Ref<Label> infoText, scoreText;
  Ref<SceneObject> rewardsContainer;
  Ref<RewardCellLayout> rewardCellLayout;

  /// The callback runs when the dialog has closed, in whatever way.
  void Populate(int score, const Rewards& appliedRewards, std::function<void()> onAcceptCallback);

  void OnAcceptButtonClick() { Close(/*skipTween=*/false); }

  BOOST_DESCRIBE_CLASS(TimedCrossLevelOverDialog, (BaseDialog),
                       (infoText, scoreText, rewardsContainer, rewardCellLayout, OnAcceptButtonClick), (), ())
};
