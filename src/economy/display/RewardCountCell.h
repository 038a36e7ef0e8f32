/*
 * Declares a cell for a reward multiplied by a count, its data and its layout.
 */
#pragma once

#include <memory>

#include "ui/cells/IconAndLabelCell.h"

class IReward;

/// A reward's icon, and how much of it a number of applications gives.
class RewardCountCell : public IconAndLabelCell {
 public:
  // Hides the base type of the same name, so Populate has to spell out the base one to override
  // it.
  struct CellData : IconAndLabelCell::CellData {
    std::shared_ptr<IReward> reward;
    int applicationCount;

    CellData(std::shared_ptr<IReward> reward, int applicationCount)
        : reward(std::move(reward)), applicationCount(applicationCount) {}
  };

  void Populate(std::shared_ptr<IconAndLabelCell::CellData> cellData) override;
  void SetApplicationCount(int count);

  BOOST_DESCRIBE_CLASS(RewardCountCell, (IconAndLabelCell), (), (), ())

 private:
  std::shared_ptr<IReward> m_reward;
};

// Typed on the base data, so the cell casts to its own CellData.
class RewardCountCellLayout : public BaseCellLayout<RewardCountCell, IconAndLabelCell::CellData> {
  BOOST_DESCRIBE_CLASS(RewardCountCellLayout, (BaseCellLayout), (), (), ())
};
