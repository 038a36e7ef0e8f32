#include "economy/gacha/views/GachaBoxFeatureBadge.h"

#include "economy/costs/CostHelper.h"
#include "economy/gacha/GachaBoxManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(GachaBoxFeatureBadge)

Routine GachaBoxFeatureBadge::RefreshBadgeCount() {
  if (!gachaBoxConfig) {
    Log::Warning("Cannot refresh badge count; gachaBoxConfig is null.", this);
    co_return;
  }
  const auto& boxes = GachaBoxManager::instance();
  if (!boxes.initialized || !boxes.IsEnabled() || boxes.IsGachaBoxCompleted(gachaBoxConfig->name)) co_return;
  // The pull for a video has the same price, so it is never possible when this one is not.
  if (CostHelper::CheckCosts(gachaBoxConfig->costs)) m_refreshBadgeCount = 1;
}
