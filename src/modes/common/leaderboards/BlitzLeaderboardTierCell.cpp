/*
 * Shows what each range of positions earns. PopulateTiers wraps the tiers in cell data and gives
 * them to the layout, and each cell's Populate then writes the range, the reward's icon and its
 * amount.
 */
#include "modes/common/leaderboards/BlitzLeaderboardTierCell.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"
#include "modes/common/leaderboards/ModeLeaderboardConfig.h"

REGISTER_TYPE(BlitzLeaderboardTierCell)
REGISTER_TYPE(BlitzLeaderboardTierCellLayout)

using Quorvane::StringUtil::FormatInt;

static std::string LocalizeRange(const LeaderboardTierConfig& tier) {
  const auto& texts = LocalizationManager::instance();
  const std::string last = FormatInt(tier.maxPosition);
  // A tier from 1 to 10 names only the 10, while one from 11 to 50 names both ends.
  if (tier.minPosition == 1) return texts.GetText("BlitzLeaderboardTierCell_FirstTier", {{"position", last}});
  return texts.GetText("BlitzLeaderboardTierCell_Tier",
                       {{"firstPosition", FormatInt(tier.minPosition)}, {"lastPosition", last}});
}

void BlitzLeaderboardTierCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  if (!data || !data->tier) return;

  SetText(label, LocalizeRange(*data->tier));
  // A tier without a reward still shows its range, but its icon and amount are left as they were.
  if (const auto& reward = data->tier->reward) {
    SetSprite(icon, reward->GetIcon());
    SetText(amountText, reward->LocalizeAmount(1), /*suppressDebugLog=*/true);
  }
}

void BlitzLeaderboardTierCellLayout::PopulateTiers(const LeaderboardTiers& tiers) {
  CellDatas rows;
  // Null tiers are dropped, so a row's place in the list can be lower than its tier's number.
  for (const auto& tier : tiers)
    if (tier) rows.push_back(std::make_shared<LeaderboardTierCellData>(tier));
  PopulateCells(rows);
}
