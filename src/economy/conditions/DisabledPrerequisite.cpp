/*
 * Registers the condition whose answer comes from its own setting.
 */
#include "economy/conditions/DisabledPrerequisite.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(DisabledPrerequisite)
