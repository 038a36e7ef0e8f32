/*
 * Runs a subclass's count as a routine, one at a time, and passes the finished number to
 * BadgeHelper. The subclass counts into m_refreshBadgeCount, which is copied to m_badgeCount at
 * the end, so readers don't see a half-done count.
 */
#include "ui/features/BaseFeatureBadge.h"

#include "engine/core/Describe.h"
#include "foundation/startup/GameManager.h"
#include "ui/features/Badge.h"
#include "ui/features/BadgeHelper.h"

REGISTER_TYPE(BaseFeatureBadge)

void BaseFeatureBadge::OnFrame() {
  if (!GameManager::IsReady() || m_refreshRoutine.IsRunning()) return;
  const bool isDue = m_refreshClock.IsDue(GetRefreshInterval());
  // The exchange stands first so that a due frame clears the flag too; the other way round, a
  // second count would follow.
  if (std::exchange(m_forceRefreshOnNextUpdate, false) || isDue) m_refreshRoutine = StartRoutine(Refresh());
}

void BaseFeatureBadge::OnDestroyed() {
  BadgeHelper::ReleaseBadge(m_badge);
}

Routine BaseFeatureBadge::Refresh() {
  m_refreshClock.Restart();
  m_refreshBadgeCount = 0;
  co_await RefreshBadgeCount();
  m_badgeCount = m_refreshBadgeCount;
  BadgeHelper::TryRefreshBadge(Owner(), m_badgeCount, m_badge);
}

bool BaseFeatureBadge::CheckRefreshMaxCount() const {
  return m_refreshBadgeCount > BadgeHelper::GetMaxCount();
}

bool BaseFeatureBadge::CheckRefreshYielder() {
  if (!m_refreshYielder) m_refreshYielder.emplace();
  return m_refreshYielder->Check();
}
