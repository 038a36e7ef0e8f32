/*
 * Registers the hint reduction, extra words and shared crossword configs, whose described members
 * are listed in the header.
 */
#include "crossword/level/CrossLevelsConfig.h"

#include "economy/costs/ResourceCost.h"
#include "economy/grants/LevelCompleteRewardConfig.h"
#include "engine/core/Describe.h"
#include "foundation/interpolation/IInterpolation.h"

REGISTER_TYPE(CrossLevelsHintCostReductionConfig)
REGISTER_TYPE(CrossLevelsExtraWordsConfig)
REGISTER_TYPE(CrossLevelsConfig)
