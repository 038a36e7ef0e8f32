/*
 * Judges a card by the loots revealed so far, leaving out entries whose cell lies off a square of
 * rewardCount by rewardCount cells.
 */
#include "rewards/scratch/DailyScratchModel.h"

#include <algorithm>

#include "engine/core/Describe.h"

REGISTER_TYPE(DailyScratchModel)

static bool IsOnCard(int cell, int rewardCount) {
  return cell >= 1 && cell <= rewardCount * rewardCount;
}

void DailyScratchModel::Reset() {
  revealedLoots.clear();
  rewardedLoot = 0;
}

int DailyScratchModel::FindWinner(int rewardCount) const {
  // The order of first sight settles a tie: with rewardCount 3, the reveals 2, 1, 1, 1, 2, 2 give
  // 2, not 1.
  OrderedMap<int, int> counts;
  for (const auto& [cell, loot] : revealedLoots)
    if (IsOnCard(cell, rewardCount) && loot >= 1 && loot <= rewardCount) ++counts[loot];
  for (const auto& [loot, count] : counts)
    if (count >= rewardCount) return loot;
  return 0;
}

bool DailyScratchModel::ShowsLootBeyond(int rewardCount) const {
  return std::any_of(revealedLoots.begin(), revealedLoots.end(), [rewardCount](const auto& entry) {
    return IsOnCard(entry.first, rewardCount) && entry.second > rewardCount;
  });
}
