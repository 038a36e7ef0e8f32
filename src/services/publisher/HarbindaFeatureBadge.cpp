/*
 * Shows a count of one while the sign-in invitation applies, and keeps the previous count until
 * the publisher is initialized.
 */
#include "services/publisher/HarbindaFeatureBadge.h"

#include "engine/core/Describe.h"
#include "services/publisher/HarbindaManager.h"

REGISTER_TYPE(HarbindaFeatureBadge)

Routine HarbindaFeatureBadge::RefreshBadgeCount() {
  const auto& harbinda = HarbindaManager::instance();
  m_refreshBadgeCount = harbinda.initialized ? int(harbinda.ShouldShowLoginBadge()) : badgeCount();
  co_await NextFrame();
}
