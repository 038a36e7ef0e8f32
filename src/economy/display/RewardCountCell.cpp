/*
 * Shows a reward's icon and its amount for a number of applications, which can be changed later
 * without populating again.
 */
#include "economy/display/RewardCountCell.h"

#include "economy/rewards/IReward.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(RewardCountCell)
REGISTER_TYPE(RewardCountCellLayout)

void RewardCountCell::Populate(std::shared_ptr<IconAndLabelCell::CellData> cellData) {
  IconAndLabelCell::Populate(std::move(cellData));
  const auto* counted = dynamic_cast<const CellData*>(data.get());
  // Null or foreign data drops the old reward, and SetApplicationCount then does nothing.
  m_reward = counted ? counted->reward : std::shared_ptr<IReward>();
  if (!m_reward) return;
  SetIconSprite(m_reward->GetIcon());
  SetApplicationCount(counted->applicationCount);
}

void RewardCountCell::SetApplicationCount(int count) {
  if (m_reward) SetLabelText(m_reward->LocalizeAmount(count));
}
