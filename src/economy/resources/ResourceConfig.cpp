/*
 * Registers the config types for resources and their generators.
 */
#include "economy/resources/ResourceConfig.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(ResourceGeneratorConfig)
REGISTER_TYPE(ResourceConfig)
REGISTER_TYPE(ResourcesConfig)
