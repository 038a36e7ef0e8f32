/*
 * Keeps the requested time scales by id and hands the latest one to the engine's clock. Adding,
 * removing and resetting all end in ApplyLatest, which keeps the clock and currentTimeScaleId in
 * step with the map.
 */
#include "foundation/time/TimeScaleManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(TimeScaleManager)

bool TimeScaleManager::TryAddTimeScale(const std::string& id, float scale) {
  // Setting a known id again would change its scale without making it the latest.
  if (HasTimeScale(id)) {
    Log::Warning("Cannot add game time scale \"" + id + "\"; id is already registered.", this);
    return false;
  }
  m_timeScales[id] = scale;
  ApplyLatest();
  return true;
}

bool TimeScaleManager::TryRemoveTimeScale(const std::string& id) {
  if (!HasTimeScale(id)) {
    Log::Warning("Cannot remove game time scale \"" + id + "\"; id is not registered.", this);
    return false;
  }
  m_timeScales.erase(id);
  ApplyLatest();
  return true;
}

void TimeScaleManager::Reset() {
  m_timeScales.clear();
  ApplyLatest();
}

void TimeScaleManager::OnDestroyed() {
  // The clock outlasts this manager and would otherwise stay slowed or stopped.
  Reset();
}

void TimeScaleManager::ApplyLatest() {
  // An empty map has no last entry to step back to.
  if (m_timeScales.empty()) {
    currentTimeScaleId.clear();
    Clock::SetTimeScale(1);
    return;
  }
  // If one dialog sets 0 and a second 0.5, 0.5 is in force; removing the second brings back 0,
  // removing the first changes nothing.
  const auto& [id, scale] = *std::prev(m_timeScales.end());
  currentTimeScaleId = id;
  Clock::SetTimeScale(scale);
}
