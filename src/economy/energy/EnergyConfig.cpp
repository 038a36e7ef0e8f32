/*
 * Registers the configuration types of energies with the type registry.
 */
#include "economy/energy/EnergyConfig.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(EnergyConfig)
REGISTER_TYPE(EnergiesConfig)
