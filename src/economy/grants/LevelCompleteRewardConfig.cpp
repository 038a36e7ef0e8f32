/*
 * Registers the level reward config as a type known by name.
 */
#include "economy/grants/LevelCompleteRewardConfig.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(LevelCompleteRewardConfig)
