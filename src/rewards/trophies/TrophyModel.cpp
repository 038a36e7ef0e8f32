/*
 * Moves a trophy on by one tier after a claim.
 */
#include "rewards/trophies/TrophyModel.h"

#include "economy/Amounts.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(TrophyModel)

void TrophyModel::UpdateTiers(bool isCompleted) {
  achievedTier = Amounts::Sum(achievedTier, 1);
  claimedTier = Amounts::Sum(claimedTier, 1);
  // After the last of three tiers, 3 and 2 become 4 and 3, and `claimed` alone stops further
  // claims.
  if (isCompleted)
    claimed = true;
  else
    readyForClaim = false;
}
