/*
 * Registers the types of a single ability's configuration and their list.
 */
#include "economy/abilities/AbilityConfig.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(AbilityConfig)
REGISTER_TYPE(AbilitiesConfig)
