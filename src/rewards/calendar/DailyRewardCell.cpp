/*
 * Shows one day of the calendar. Populate looks up the reward once; after that, Refresh redoes
 * only the claimed mark and IsSelected only the selection.
 */
#include "rewards/calendar/DailyRewardCell.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "rewards/calendar/DailyRewardManager.h"
#include "ui/widgets/ButtonShimmer.h"

REGISTER_TYPE(DailyRewardCell)
REGISTER_TYPE(DailyRewardCellLayout)

void DailyRewardCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  m_day = data ? data->day : 0;
  // Days count from 0 but are shown from 1.
  if (dayText) dayText->SetText(std::to_string(m_day + 1));
  m_reward = DailyRewardManager::instance().GetReward(m_day);
  if (m_reward) {
    SetSprite(iconImage, m_reward->GetIcon());
    SetText(amountText, m_reward->LocalizeAmount(1));
  }
  IsSelected(data && data->selected);
  Refresh();
}

void DailyRewardCell::Refresh() {
  // With day 3 next, days 0 to 2 are marked. Once the calendar has begun again, 0 is next and none
  // is.
  if (m_reward) SetActive(claimedPanel, m_day < DailyRewardManager::instance().GetNextClaimDay());
}

void DailyRewardCell::IsSelected(bool value) {
  SetActive(selectedPanel, value);
  // Added at the first selection only, then switched on and off.
  if (value && iconImage && !m_shimmer) {
    auto& shimmer = iconImage->Owner().AddComponent<ButtonShimmer>();
    shimmer.shimmerInterval = SHIMMER_INTERVAL;
    m_shimmer = shimmer;
  }
  SetEnabled(m_shimmer, value, /*suppressDebugLog=*/true);
}
