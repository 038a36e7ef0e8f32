/*
 * Registers the type AbilityModel and holds no other logic.
 */
#include "economy/abilities/AbilityModel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(AbilityModel)
