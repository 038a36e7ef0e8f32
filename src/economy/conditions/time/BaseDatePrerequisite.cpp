/*
 * Registers the base type that the single-date conditions share.
 */
#include "economy/conditions/time/BaseDatePrerequisite.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(BaseDatePrerequisite)
