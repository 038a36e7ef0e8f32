/*
 * Adds reward cells to the narrator's dialog.
 */
#pragma once

#include "economy/rewards/IReward.h"
#include "ui/narrator/NarratorDialog.h"

class RewardCellLayout;

/// The narrator hands over some rewards.
class RewardsNarratorDialog : public NarratorDialog {
 public:
  Ref<RewardCellLayout> rewardCellLayout;

  // Hides the base's Populate, so a call through this type has to bring rewards, even an empty
  // list.
  void Populate(Options newOptions, const Rewards& rewards);

  BOOST_DESCRIBE_CLASS(RewardsNarratorDialog, (NarratorDialog), (rewardCellLayout), (), ())
};
