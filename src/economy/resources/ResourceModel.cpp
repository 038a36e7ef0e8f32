/*
 * Registers ResourceModel, the saved amount and generator time of a resource.
 */
#include "economy/resources/ResourceModel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(ResourceModel)
