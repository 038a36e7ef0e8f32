/*
 * Registers the crossword progress panel's type; there is no behaviour here.
 */
#include "crossword/screen/BaseCrossProgressPanel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(BaseCrossProgressPanel)
