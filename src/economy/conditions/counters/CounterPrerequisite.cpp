/*
 * Reads and writes the save counter behind the condition; GetCounter can be called without the
 * completeness check, so it handles an empty key itself.
 */
#include "economy/conditions/counters/CounterPrerequisite.h"

#include "engine/core/Describe.h"
#include "save/user/UserManager.h"

REGISTER_TYPE(CounterPrerequisite)

int CounterPrerequisite::GetCounter() const {
  return key.empty() ? 0 : UserManager::instance().GetCounter(key);
}

bool CounterPrerequisite::SetCurrentValue(int newValue) {
  return UserManager::instance().SetCounter(key, newValue);
}
