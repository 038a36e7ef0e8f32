/*
 * Passes when the event manager's answer equals has, so false asks for no eligible event.
 */
#include "economy/conditions/features/HasEligibleEventPrerequisite.h"

#include "engine/core/Describe.h"
#include "modes/events/UserEventManager.h"

REGISTER_TYPE(HasEligibleEventPrerequisite)

bool HasEligibleEventPrerequisite::Check() const {
  return UserEventManager::instance().HasEligibleEvent() == has;
}
