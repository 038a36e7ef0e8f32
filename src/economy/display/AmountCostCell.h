/*
 * Declares the data of one offer, the cell that shows it and the layout that lists such cells. The
 * data carries the config along with optional formatting, icon and click behaviour, so a dialog
 * can adapt the cell without subclassing it.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "ui/cells/BaseCell.h"
#include "ui/cells/BaseCellLayout.h"

// Declared ahead because the Listener type below refers to the cell before its class is defined.
class AmountCostCell;
class AmountCostConfig;

struct AmountCostCellData : ICellData {
  using Listener = std::function<void(AmountCostCell&)>;

  std::shared_ptr<AmountCostConfig> amountCostConfig;
  std::function<std::string(int amount)> amountTextFormatter;  ///< without one, the plain number
  Listener clickListener;
  std::shared_ptr<Sprite> amountIcon;  ///< without one, the template's

  std::string GetId() const override { return ""; }
};

/// One offer of a buy dialog.
class AmountCostCell : public BaseCell<AmountCostCellData> {
 public:
  using CellData = AmountCostCellData;

  Ref<Label> amountText, costText;
  Ref<Image> amountIconImage, costIconImage;

  std::shared_ptr<AmountCostConfig> amountCostConfig() const {
    // Null both for a cell without data and for data without a config.
    return data ? data->amountCostConfig : nullptr;
  }

  void Populate(std::shared_ptr<CellData> cellData) override;
  void OnClick();

  BOOST_DESCRIBE_CLASS(AmountCostCell, (BaseCell),
                       (amountText, costText, amountIconImage, costIconImage, OnClick), (), ())
};

class AmountCostCellLayout : public BaseCellLayout<AmountCostCell, AmountCostCellData> {
 public:
  using BaseCellLayout::PopulateCells;
  // An overload declared here would hide the base ones, hence the using line above.
  void PopulateCells(const std::vector<std::shared_ptr<AmountCostConfig>>& amountCostConfigs,
                     const AmountCostCellData::Listener& clickListener);

  BOOST_DESCRIBE_CLASS(AmountCostCellLayout, (BaseCellLayout), (), (), ())
};
