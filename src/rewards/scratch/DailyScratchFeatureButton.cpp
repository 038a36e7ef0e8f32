/*
 * Offers the way into the scratch cards while their manager is ready, and marks it with a badge
 * while the active card can be played. Both ask the manager afresh and keep no state of the run
 * themselves.
 */
#include "rewards/scratch/DailyScratchFeatureButton.h"

#include "engine/core/Describe.h"
#include "rewards/scratch/DailyScratchManager.h"

REGISTER_TYPE(DailyScratchFeatureButton)
REGISTER_TYPE(DailyScratchFeatureBadge)

bool DailyScratchFeatureButton::IsVisible() const {
  return DailyScratchManager::instance().IsReady();
}

/// Only until the next card: beside one that lies ready, a time would read as a wait.
int64_t DailyScratchFeatureButton::GetTimer() const {
  return DailyScratchManager::instance().GetTimes().GetTimeUntilNextClaim();
}

void DailyScratchFeatureButton::OnFeatureButtonClick() {
  DailyScratchManager::DisplayDialog(GetType().name);
}

void DailyScratchFeatureBadge::OnActivated() {
  // Listens only while active; OnDeactivated must name the same handler for the removal to match.
  DailyScratchManager::claimableEvent.Add(*this, &DailyScratchFeatureBadge::OnClaimableEvent);
}

void DailyScratchFeatureBadge::OnDeactivated() {
  DailyScratchManager::claimableEvent.Remove(*this, &DailyScratchFeatureBadge::OnClaimableEvent);
}

Routine DailyScratchFeatureBadge::RefreshBadgeCount() {
  const auto& cards = DailyScratchManager::instance();
  // Only raises the count to 1; otherwise it is left as it was.
  if (cards.IsReady() && cards.CanClaim(cards.GetActiveDailyScratcherName())) m_refreshBadgeCount = 1;
  co_await NextFrame();
}
