/*
 * Registers the type ResourceModel and holds no other logic.
 */
#include "economy/ResourceModel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(ResourceModel)
