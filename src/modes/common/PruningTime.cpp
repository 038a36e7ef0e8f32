/*
 * Takes the earlier of two times, so neither alone can move it ahead.
 */
#include "modes/common/PruningTime.h"

#include <algorithm>

#include "foundation/time/TimeManager.h"

int64_t GetPruningTime() {
  const auto& time = TimeManager::instance();
  return std::min(time.GetServerTime(), time.GetGlobalSavedAtTime());
}
