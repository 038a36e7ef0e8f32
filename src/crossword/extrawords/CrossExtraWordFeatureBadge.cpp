/*
 * Keeps a badge at 1 or 0 by asking the level manager anew whenever the progress of extra words
 * changes.
 */
#include "crossword/extrawords/CrossExtraWordFeatureBadge.h"

#include "crossword/level/CrossLevelManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(CrossExtraWordFeatureBadge)

void CrossExtraWordFeatureBadge::OnActivated() {
  CrossLevelManager::extraWordsProgressModifiedEvent.Add(*this, &CrossExtraWordFeatureBadge::OnRefreshEvent);
  // Progress may have changed while the badge was inactive and not listening, so it starts with a
  // refresh.
  ForceRefreshOnNextUpdate();
}

void CrossExtraWordFeatureBadge::OnDeactivated() {
  CrossLevelManager::extraWordsProgressModifiedEvent.Remove(*this);
}

Routine CrossExtraWordFeatureBadge::RefreshBadgeCount() {
  m_refreshBadgeCount = CrossLevelManager::instance().CanClaimExtraWordsRewards() ? 1 : 0;
  co_await NextFrame();
}
