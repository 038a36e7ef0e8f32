/*
 * Counts the inbox items that can be claimed now, or only those with inboxTag when it is set, and
 * asks for a new count after each claim.
 */
#include "rewards/inbox/InboxFeatureBadge.h"

#include "engine/core/Describe.h"
#include "rewards/inbox/InboxManager.h"

REGISTER_TYPE(InboxFeatureBadge)

void InboxFeatureBadge::OnCreate() {
  InboxManager::inboxItemClaimedEvent.Add(*this, [this](const auto&) { ForceRefreshOnNextUpdate(); });
}

Routine InboxFeatureBadge::RefreshBadgeCount() {
  const auto& inbox = InboxManager::instance();
  // Before the manager is initialized, nothing is added to the count.
  if (!inbox.initialized) co_return;

  const InboxItems items = inbox.unclaimedInboxItems();  // a copy, since frames may pass
  for (const auto& item : items) {
    if (!item->CanBeClaimed() || (!inboxTag.empty() && !item->HasTag(inboxTag))) continue;
    ++m_refreshBadgeCount;
    if (CheckRefreshMaxCount()) break;
    if (CheckRefreshYielder()) co_await NextFrame();
  }
}
