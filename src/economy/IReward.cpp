/*
 * Registers the type IReward and holds no other logic.
 */
#include "economy/IReward.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(IReward)
