/*
 * Registers the interface through which lists hold their costs.
 */
#include "economy/costs/ICost.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(ICost)
