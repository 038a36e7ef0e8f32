#include "economy/display/RewardCell.h"

#include "economy/rewards/BaseIndeterminateReward.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/hooks/RewardHooks.h"

REGISTER_TYPE(RewardCell)
REGISTER_TYPE(RewardCellLayout)

void RewardCell::Populate(std::shared_ptr<IReward> cellData) {
  BaseCell::Populate(std::move(cellData));
  if (!data) return;
  SetSprite(iconImage, data->GetIcon(), /*suppressDebugLog=*/true);
  SetText(descriptionText, showAmount ? data->LocalizeAmount(1) : data->Localize(1));
  SetActive(inboxImage, FeatureHooks::getRewardHeldForInbox(*data).has_value(), /*suppressDebugLog=*/true);
}

void RewardCell::OnClick() {
  if (!data) return;
  const std::shared_ptr<IReward> content = FeatureHooks::getRewardHeldForInbox(*data).value_or(data);
  if (const auto* surprise = dynamic_cast<const BaseIndeterminateReward*>(content.get()))
    surprise->DisplayInfo();
}
