#include "crossword/level/ProgressionModel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(ProgressionModel)
