/*
 * Registers the type that configures the sign-in offer.
 */
#include "services/publisher/HarbindaConfig.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(HarbindaConfig)
