/*
 * Registers the offer type, whose methods are all inline in its header.
 */
#include "economy/costs/AmountCostConfig.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(AmountCostConfig)
