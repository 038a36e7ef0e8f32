/*
 * Compares one of the user's timers with the date, and forces the result by setting that timer
 * relative to the date.
 */
#include "economy/conditions/time/TimerDatePrerequisite.h"

#include "engine/core/Describe.h"
#include "foundation/util/ComparisonUtil.h"
#include "foundation/util/ValidatableUtil.h"
#include "save/user/UserManager.h"

REGISTER_TYPE(TimerDatePrerequisite)

bool TimerDatePrerequisite::Holds() const {
  return ComparisonUtil::Compare(UserManager::instance().GetTimer(key), GetTimestamp(), comparisonType);
}

bool TimerDatePrerequisite::Force(bool passes) {
  // The helper picks a value compared with 0, which then serves as the offset from the date; for
  // UNDEFINED_INT the timer stays untouched.
  const int secondsFromDate = passes ? ValidatableUtil::GetValidValue(0, comparisonType)
                                     : ValidatableUtil::GetInvalidValue(0, comparisonType);
  return secondsFromDate != ValidatableUtil::UNDEFINED_INT &&
         UserManager::instance().SetTimer(key, GetTimestamp() + secondsFromDate);
}
