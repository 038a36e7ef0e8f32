/*
 * Registers the interface through which conditions are checked.
 */
#include "economy/conditions/IPrerequisite.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(IPrerequisite)
