/*
 * Keeps a badge with the number of timed runs that the player can pay for. It listens for resource
 * changes only while activated. A change of the token asks for a refresh on the next update, and
 * RefreshBadgeCount then works out the number.
 */
#include "modes/timed/TimedCrossFeatureBadge.h"

#include "crossword/level/CrossLevelManager.h"
#include "economy/costs/ResourceCost.h"
#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceName.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(TimedCrossFeatureBadge)

void TimedCrossFeatureBadge::OnActivated() {
  ResourceManager::resourceAmountModifiedEvent.Add(*this, &TimedCrossFeatureBadge::OnResourceAmountModified);
}

void TimedCrossFeatureBadge::OnDeactivated() {
  ResourceManager::resourceAmountModifiedEvent.Remove(*this);
}

void TimedCrossFeatureBadge::OnResourceAmountModified(const std::string& resourceName, int) {
  if (resourceName == ResourceName::TIMED_CROSS_TOKEN) ForceRefreshOnNextUpdate();
}

Routine TimedCrossFeatureBadge::RefreshBadgeCount() {
  // Without a cost the former count stands.
  if (const auto cost = CrossLevelManager::instance().GetCostToPlayTimedLevel())
    m_refreshBadgeCount = cost->GetPurchasableCount();
  co_await NextFrame();
}
