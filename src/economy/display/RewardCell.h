#pragma once

#include <memory>

#include "economy/rewards/IReward.h"
#include "ui/cells/BaseCell.h"
#include "ui/cells/BaseCellLayout.h"

/// A reward's icon with its description, or only its amount. A tap tells what may be in a surprise.
class RewardCell : public BaseCell<IReward> {
 public:
  Ref<Image> iconImage;
  Ref<Label> descriptionText;
  Ref<Image> inboxImage;  ///< marks a reward that goes to the inbox
  bool showAmount = false;

  const std::shared_ptr<IReward>& reward() const { return data; }

  void Populate(std::shared_ptr<IReward> cellData) override;
  void OnClick();

  BOOST_DESCRIBE_CLASS(RewardCell, (BaseCell), (iconImage, descriptionText, inboxImage, showAmount, OnClick),
                       (), ())
};

class RewardCellLayout : public BaseCellLayout<RewardCell, IReward> {
  BOOST_DESCRIBE_CLASS(RewardCellLayout, (BaseCellLayout), (), (), ())
};
