/*
 * Registers BaseLevelModel in one source file, apart from its header.
 */
#include "plate/level/BaseLevelModel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(BaseLevelModel)
