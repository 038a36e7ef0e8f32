/*
 * Shows a reward with its icon and text, and marks one that is wrapped in an InboxReward. A tap
 * opens the info of an indeterminate reward and does nothing for other kinds.
 */
#include "economy/display/RewardCell.h"

#include "economy/rewards/BaseIndeterminateReward.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "rewards/inbox/InboxReward.h"

REGISTER_TYPE(RewardCell)
REGISTER_TYPE(RewardCellLayout)

void RewardCell::Populate(std::shared_ptr<IReward> cellData) {
  BaseCell::Populate(std::move(cellData));
  if (!data) return;
  SetSprite(iconImage, data->GetIcon(), /*suppressDebugLog=*/true);
  SetText(descriptionText, showAmount ? data->LocalizeAmount(1) : data->Localize(1));
  SetActive(inboxImage, dynamic_cast<const InboxReward*>(data.get()) != nullptr, /*suppressDebugLog=*/true);
}

void RewardCell::OnClick() {
  if (!data) return;
  const auto* parcel = dynamic_cast<const InboxReward*>(data.get());
  // One layer of wrapping is taken off, so an indeterminate reward inside an InboxReward still
  // shows its info.
  const std::shared_ptr<IReward> content = parcel ? parcel->reward : data;
  if (const auto* surprise = dynamic_cast<const BaseIndeterminateReward*>(content.get()))
    surprise->DisplayInfo();
}
