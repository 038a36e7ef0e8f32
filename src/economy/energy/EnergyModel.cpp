/*
 * Registers the saved energy type with the type registry.
 */
#include "economy/energy/EnergyModel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(EnergyModel)
