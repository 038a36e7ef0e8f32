/*
 * Registers the type that holds the prerequisites of the modes menu.
 */
#include "ui/home/FeatureMenuConfig.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(FeatureMenuConfig)
