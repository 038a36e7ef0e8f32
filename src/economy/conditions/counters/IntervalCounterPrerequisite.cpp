/*
 * Passes when the time window has run out or uses are left in it; the timer and counter are read
 * under one key.
 */
#include "economy/conditions/counters/IntervalCounterPrerequisite.h"

#include "engine/core/Describe.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "save/user/UserManager.h"

REGISTER_TYPE(IntervalCounterPrerequisite)

bool IntervalCounterPrerequisite::IsExpired() const {
  const int64_t opened = UserManager::instance().GetTimer(key);
  // The interval itself still belongs to the window: with 60, an elapsed time of 60 is inside and
  // 61 is expired.
  return TimeHelper::GetTimeElapsedSinceEvent(opened) > interval || TimeHelper::IsFarAhead(opened, interval);
}

bool IntervalCounterPrerequisite::IsWithinCount() const {
  return UserManager::instance().GetCounter(key) < count;
}

bool IntervalCounterPrerequisite::IsComplete() const {
  return IsSet(key, "key") && IsSet(interval, "interval") && IsSet(count, "count");
}

// To fail, both halves must fail: the window opens now and the counter is set to `count`, as 3 < 3
// is false.
bool IntervalCounterPrerequisite::Force(bool passes) {
  auto& users = UserManager::instance();
  return users.SetTimer(key, passes ? 0 : TimeManager::instance().GetServerTime()) &&
         users.SetCounter(key, passes ? 0 : count);
}
