/*
 * Paces refreshes by remembering the real time of the last one and comparing it with a fixed
 * interval.
 */
#include "shop/views/ShopRefreshClock.h"

#include "engine/core/Clock.h"
#include "foundation/startup/GameManager.h"

bool ShopRefreshClock::IsDue() {
  if (!GameManager::IsReady() || Clock::RealTime() <= m_lastRefreshTime + REFRESH_INTERVAL) return false;
  Restart();
  return true;
}

void ShopRefreshClock::Restart() {
  m_lastRefreshTime = Clock::RealTime();
}
