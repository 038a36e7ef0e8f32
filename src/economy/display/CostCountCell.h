#pragma once

#include <memory>

#include "ui/cells/IconAndLabelCell.h"

class ICost;

/// A cost's icon, and what a number of payments comes to.
class CostCountCell : public IconAndLabelCell {
 public:
  struct CellData : IconAndLabelCell::CellData {
    std::shared_ptr<ICost> cost;
    int deductionCount;

    CellData(std::shared_ptr<ICost> cost, int deductionCount)
        : cost(std::move(cost)), deductionCount(deductionCount) {}
  };

  bool useColors = false;  ///< to show whether the player can pay
  Color notEnoughColor, enoughColor;

  void Populate(std::shared_ptr<IconAndLabelCell::CellData> cellData) override;
  void SetDeductionCount(int count);

  BOOST_DESCRIBE_CLASS(CostCountCell, (IconAndLabelCell), (useColors, notEnoughColor, enoughColor), (), ())

 private:
  std::shared_ptr<ICost> m_cost;
};

class CostCountCellLayout : public BaseCellLayout<CostCountCell, IconAndLabelCell::CellData> {
  BOOST_DESCRIBE_CLASS(CostCountCellLayout, (BaseCellLayout), (), (), ())
};
