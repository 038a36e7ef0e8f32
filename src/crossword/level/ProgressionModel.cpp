/*
 * Registers the progression's position and save types for use by the engine.
 */
#include "crossword/level/ProgressionModel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(ProgressionPosition)
REGISTER_TYPE(ProgressionPlace)
REGISTER_TYPE(ProgressionModel)
