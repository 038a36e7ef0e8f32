/*
 * Passes from the date's second on, and forces either result by time travel.
 */
#include "economy/conditions/time/StartPrerequisite.h"

#include "economy/conditions/time/TimeTravel.h"
#include "engine/core/Describe.h"
#include "foundation/time/TimeManager.h"

REGISTER_TYPE(StartPrerequisite)

bool StartPrerequisite::Holds() const {
  return TimeManager::instance().GetServerTime() >= GetTimestamp();
}

bool StartPrerequisite::Force(bool passes) {
  // The date itself already passes, so the journey forward needs no extra second.
  if (passes)
    TimeTravel::ForwardTo(GetTimestamp());
  else
    TimeTravel::BackTo(GetTimestamp() - VALIDATION_PADDING);
  return true;
}
