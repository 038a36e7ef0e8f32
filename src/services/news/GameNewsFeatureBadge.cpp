/*
 * Takes the badge's number from the news manager's count of unseen articles, then waits a frame.
 */
#include "services/news/GameNewsFeatureBadge.h"

#include "engine/core/Describe.h"
#include "services/news/GameNewsManager.h"

REGISTER_TYPE(GameNewsFeatureBadge)

Routine GameNewsFeatureBadge::RefreshBadgeCount() {
  m_refreshBadgeCount = GameNewsManager::instance().CountUnseenArticles();
  co_await NextFrame();
}
