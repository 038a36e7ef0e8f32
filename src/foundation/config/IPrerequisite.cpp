/*
 * Registers the prerequisite interface with the engine's type registry.
 */
#include "foundation/config/IPrerequisite.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(IPrerequisite)
