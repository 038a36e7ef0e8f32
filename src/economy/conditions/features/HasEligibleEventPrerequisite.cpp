#include "economy/conditions/features/HasEligibleEventPrerequisite.h"

#include "engine/core/Describe.h"
#include "foundation/hooks/UserEventHooks.h"

REGISTER_TYPE(HasEligibleEventPrerequisite)

bool HasEligibleEventPrerequisite::Check() const {
  return FeatureHooks::hasEligibleEvent() == has;
}
