#include "crossword/map/MapFeatureButton.h"

#include "content/assets/TemplateManager.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/map/MapDialog.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "save/analytics/AnalyticsHelper.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(MapFeatureButton)
REGISTER_TYPE(MapFeatureBadge)

void MapFeatureButton::OnFeatureButtonClick() {
  if (!m_opening.IsRunning()) m_opening = StartRoutine(OpenMap());
}

/// No frame has time for pictures of this size, and they are too large to be kept ready for the few who look.
Routine MapFeatureButton::OpenMap() {
  auto& templates = TemplateManager::instance();
  const int world = ProgressionManager::instance().GetMapPosition().world;
  if (const auto map = templates.GetTemplateByKey("WorldMap_" + std::to_string(world)))
    Image::PrepareAll(*map);
  co_await Until(Atlas::IsReady);

  auto& views = ViewManager::instance();
  if (views.loadingScreen() || views.activeDialog()) co_return;  // the player has gone elsewhere meanwhile
  if (auto* dialog = views.StackDialog<MapDialog>(/*hideCurrentDialog=*/true)) dialog->Populate();
  Quorvane::AnalyticsHelper::TrackNavActionEvent("HomeScreen", "MapFeatureButton", "", "clicked");
}

Routine MapFeatureBadge::RefreshBadgeCount() {
  m_refreshBadgeCount = ProgressionManager::instance().CanProgressMap() ? 1 : 0;
  co_await NextFrame();
}
