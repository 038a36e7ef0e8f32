/*
 * Registers the abstract base that conditions open to forcing share.
 */
#include "economy/conditions/BaseValidatablePrerequisite.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(BaseValidatablePrerequisite)
