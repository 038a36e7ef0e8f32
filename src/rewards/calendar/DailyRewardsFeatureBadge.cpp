/*
 * Listens for claims only while active; each claim asks for a recount, which takes its answer from
 * CanClaim.
 */
#include "rewards/calendar/DailyRewardsFeatureBadge.h"

#include "engine/core/Describe.h"
#include "rewards/calendar/DailyRewardManager.h"

REGISTER_TYPE(DailyRewardsFeatureBadge)

void DailyRewardsFeatureBadge::OnActivated() {
  DailyRewardManager::claimedEvent.Add(*this, &DailyRewardsFeatureBadge::OnClaimed);
}

void DailyRewardsFeatureBadge::OnDeactivated() {
  // Must mirror OnActivated, as the static event outlives the badge.
  DailyRewardManager::claimedEvent.Remove(*this, &DailyRewardsFeatureBadge::OnClaimed);
}

Routine DailyRewardsFeatureBadge::RefreshBadgeCount() {
  if (DailyRewardManager::instance().CanClaim()) m_refreshBadgeCount = 1;
  co_await NextFrame();
}
