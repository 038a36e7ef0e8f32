/*
 * Passes until the date's second is over, and forces either result by time travel.
 */
#include "economy/conditions/time/EndPrerequisite.h"

#include "economy/conditions/time/TimeTravel.h"
#include "engine/core/Describe.h"
#include "foundation/time/TimeManager.h"

REGISTER_TYPE(EndPrerequisite)

bool EndPrerequisite::Holds() const {
  return TimeManager::instance().GetServerTime() <= GetTimestamp();
}

bool EndPrerequisite::Force(bool passes) {
  // The date itself still passes, so failing needs one second more.
  if (passes)
    TimeTravel::BackTo(GetTimestamp() - VALIDATION_PADDING);
  else
    TimeTravel::ForwardTo(GetTimestamp() + 1);
  return true;
}
