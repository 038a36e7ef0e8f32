#pragma once

#include "ui/features/BaseFeatureButton.h"
#include "ui/home/BaseFeatureMenuCell.h"

/// The campaign's card on the page of modes. It hides as long as the CampaignManager is not enabled.
class CampaignFeatureMenuCell : public BaseFeatureMenuCell {
 public:
  Ref<Button> featureButton, lockButton;

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;
  void OnLockButtonClick() {}

  BOOST_DESCRIBE_CLASS(CampaignFeatureMenuCell, (BaseFeatureMenuCell),
                       (featureButton, lockButton, OnLockButtonClick), (), ())
};

/// For the side of the main page, where it has no place so far.
class CampaignFeatureButton : public BaseFeatureButton {
  BOOST_DESCRIBE_CLASS(CampaignFeatureButton, (BaseFeatureButton), (), (), ())
};
