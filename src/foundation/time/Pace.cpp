/*
 * Adds up frame time, but only in frames where IsDue is asked and the game is ready.
 */
#include "foundation/time/Pace.h"

#include "engine/core/Clock.h"
#include "foundation/startup/GameManager.h"

bool Pace::IsDue() {
  if (!GameManager::IsReady()) return false;
  m_elapsed += Clock::Delta();
  if (m_elapsed < m_interval) return false;

  Restart();
  return true;
}
