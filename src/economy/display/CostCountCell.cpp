/*
 * Shows a cost's icon and the price of several payments, and can colour the label by whether the
 * player can pay that many.
 */
#include "economy/display/CostCountCell.h"

#include "economy/costs/ICost.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(CostCountCell)
REGISTER_TYPE(CostCountCellLayout)

void CostCountCell::Populate(std::shared_ptr<IconAndLabelCell::CellData> cellData) {
  IconAndLabelCell::Populate(std::move(cellData));
  const auto* counted = dynamic_cast<const CellData*>(data.get());
  // Data of another type clears the previous cost, so later counts are ignored.
  m_cost = counted ? counted->cost : std::shared_ptr<ICost>();
  if (!m_cost) return;
  SetIconSprite(m_cost->GetIcon());
  SetDeductionCount(counted->deductionCount);
}

void CostCountCell::SetDeductionCount(int count) {
  if (!m_cost) return;
  SetLabelText(m_cost->LocalizeAmount(count));
  if (useColors) SetLabelColor(m_cost->Check(count) ? enoughColor : notEnoughColor);
}
