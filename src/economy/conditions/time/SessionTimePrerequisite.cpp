/*
 * Compares the time since the game started with the configured seconds.
 */
#include "economy/conditions/time/SessionTimePrerequisite.h"

#include "engine/core/Describe.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/util/ComparisonUtil.h"

REGISTER_TYPE(SessionTimePrerequisite)

bool SessionTimePrerequisite::Check() const {
  // Dividing by 1000 brings 90000 down to 90 before the comparison.
  return IsSet(sessionTime, "sessionTime") &&
         ComparisonUtil::Compare(TimeHelper::GetTimeSinceGameStart() / 1000, sessionTime, comparisonType);
}
