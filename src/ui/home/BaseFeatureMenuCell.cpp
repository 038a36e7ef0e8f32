/*
 * Fills a mode's card together with its lock overlay, and reports what waits there, with the lock
 * taking precedence over the feature's own badge.
 */
#include "ui/home/BaseFeatureMenuCell.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "ui/features/BaseFeatureBadge.h"
#include "ui/features/FeatureLockPanel.h"

REGISTER_TYPE(BaseFeatureMenuCell)

void BaseFeatureMenuCell::OnStart() {
  m_featureBadge = GetComponentInChildren<BaseFeatureBadge>(/*includeInactive=*/true);
}

void BaseFeatureMenuCell::Populate(std::shared_ptr<CellData> cellData) {
  if (featureLockPanel) featureLockPanel->Populate();
  BaseCell::Populate(std::move(cellData));
}

int BaseFeatureMenuCell::GetBadgeCount() const {
  // A lock that can be opened counts as 1 and a closed one as 0; a feature badge of 4 is left out
  // until the lock is gone.
  if (featureLockPanel && featureLockPanel->IsLocked()) return featureLockPanel->IsUnlockable() ? 1 : 0;
  return m_featureBadge ? m_featureBadge->badgeCount() : 0;
}
