/*
 * Registers the type CrossPlateScorePanel and holds no other logic.
 */
#include "crossword/screen/CrossPlateScorePanel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(CrossPlateScorePanel)
