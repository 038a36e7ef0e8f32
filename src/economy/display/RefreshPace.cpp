/*
 * Adds up frame time only while the game is ready, and restarts from zero when due.
 */
#include "economy/display/RefreshPace.h"

#include "engine/core/Clock.h"
#include "foundation/startup/GameManager.h"

bool RefreshPace::IsDue() {
  if (!GameManager::IsReady()) return false;
  m_intervalTimer += Clock::Delta();
  if (m_intervalTimer < UPDATE_INTERVAL) return false;
  m_intervalTimer = 0;
  return true;
}
