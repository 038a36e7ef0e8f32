/*
 * Registers the type IPrerequisite and holds no other logic.
 */
#include "economy/IPrerequisite.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(IPrerequisite)
