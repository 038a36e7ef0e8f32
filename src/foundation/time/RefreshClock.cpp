/*
 * Compares the real clock with the last refresh, so the time between two questions counts however
 * long it was.
 */
#include "foundation/time/RefreshClock.h"

#include "engine/core/Clock.h"
#include "foundation/startup/GameManager.h"

bool RefreshClock::IsDue(float interval) {
  if (!GameManager::IsReady() || Clock::RealTime() <= m_lastRefreshTime + interval) return false;
  Restart();
  return true;
}

void RefreshClock::Restart() {
  m_lastRefreshTime = Clock::RealTime();
}
