#include "crossword/map/MapFeatureButton.h"

#include "crossword/level/ProgressionManager.h"
#include "crossword/map/MapDialog.h"
#include "engine/core/Describe.h"
#include "save/analytics/AnalyticsHelper.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(MapFeatureButton)
REGISTER_TYPE(MapFeatureBadge)

void MapFeatureButton::OnFeatureButtonClick() {
  if (auto* dialog = ViewManager::instance().StackDialog<MapDialog>(/*hideCurrentDialog=*/true))
    dialog->Populate();
  Quorvane::AnalyticsHelper::TrackNavActionEvent("HomeScreen", "MapFeatureButton", "", "clicked");
}

Routine MapFeatureBadge::RefreshBadgeCount() {
  m_refreshBadgeCount = ProgressionManager::instance().CanProgressMap() ? 1 : 0;
  co_await NextFrame();
}
