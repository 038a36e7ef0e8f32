#pragma once

#include <memory>
#include <string>

#include "economy/rewards/IReward.h"
#include "ui/cells/BaseCell.h"
#include "ui/cells/BaseCellLayout.h"

class ProgressBarBehaviour;

/// A reward with its name; of a material also how far it brings the player towards a recipe.
class RewardWithProgressCell : public BaseCell<IReward> {
 public:
  Ref<Image> iconImage;
  Ref<Label> amountText, nameText;
  Ref<ProgressBarBehaviour> progressBar;

  void Populate(std::shared_ptr<IReward> cellData) override;
  void Refresh() override;

  BOOST_DESCRIBE_CLASS(RewardWithProgressCell, (BaseCell), (iconImage, amountText, nameText, progressBar), (),
                       ())

 private:
  void PopulateProgress();

  std::string m_materialName;  ///< empty unless a recipe needs the reward's resource
};

class RewardWithProgressCellLayout : public BaseCellLayout<RewardWithProgressCell, IReward> {
  BOOST_DESCRIBE_CLASS(RewardWithProgressCellLayout, (BaseCellLayout), (), (), ())
};
