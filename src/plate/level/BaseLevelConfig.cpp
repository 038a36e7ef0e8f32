/*
 * Registers BaseLevelConfig in one source file, apart from its header.
 */
#include "plate/level/BaseLevelConfig.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(BaseLevelConfig)
