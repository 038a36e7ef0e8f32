/*
 * Fills the narrator's part of the dialog first, then hands the rewards to the cell layout if one
 * is attached.
 */
#include "economy/display/RewardsNarratorDialog.h"

#include "economy/display/RewardCell.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(RewardsNarratorDialog)

void RewardsNarratorDialog::Populate(Options newOptions, const Rewards& rewards) {
  NarratorDialog::Populate(std::move(newOptions));
  if (rewardCellLayout) rewardCellLayout->PopulateCells(rewards);
}
