/*
 * Draws an offer as an amount with its price, and passes taps to the listener in the cell data.
 * The layout wraps plain configs into cell data that share one listener.
 */
#include "economy/display/AmountCostCell.h"

#include "economy/costs/AmountCostConfig.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"

REGISTER_TYPE(AmountCostCell)
REGISTER_TYPE(AmountCostCellLayout)

void AmountCostCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  // Without a config a default one is drawn, so the code below needs no null checks.
  const AmountCostConfig offer = amountCostConfig() ? *amountCostConfig() : AmountCostConfig();
  const bool hasFormatter = data && data->amountTextFormatter;
  SetText(amountText, hasFormatter ? data->amountTextFormatter(offer.amount)
                                   : Quorvane::StringUtil::FormatInt(offer.amount));
  SetSprite(costIconImage, offer.GetCostIcon());
  SetText(costText, offer.LocalizeCostAmount());
  if (data && data->amountIcon) SetSprite(amountIconImage, data->amountIcon);
  Refresh();
}

void AmountCostCell::OnClick() {
  // The local copy keeps the data and its listener alive should the listener repopulate this cell.
  if (const auto kept = data; kept && kept->clickListener) kept->clickListener(*this);
}

void AmountCostCellLayout::PopulateCells(
    const std::vector<std::shared_ptr<AmountCostConfig>>& amountCostConfigs,
    const AmountCostCellData::Listener& clickListener) {
  CellDatas cellDatas;
  for (const auto& offer : amountCostConfigs) {
    auto& cellData = cellDatas.emplace_back(std::make_shared<AmountCostCellData>());
    // A null offer is not skipped; its cell draws the default config.
    cellData->amountCostConfig = offer;
    cellData->clickListener = clickListener;
  }
  PopulateCells(cellDatas);
}
