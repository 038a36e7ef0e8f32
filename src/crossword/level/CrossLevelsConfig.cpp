#include "crossword/level/CrossLevelsConfig.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/costs/ResourceCost.h"
#include "economy/grants/LevelCompleteRewardConfig.h"
#include "engine/core/Describe.h"
#include "foundation/interpolation/IInterpolation.h"

REGISTER_TYPE(CrossLevelsHintCostReductionConfig)
REGISTER_TYPE(CrossLevelsExtraWordsConfig)
REGISTER_TYPE(CrossLevelsConfig)

bool CrossLevelsConfig::CheckPrerequisites() const {
  return PrerequisiteHelper::CheckPrerequisites(prereqs);
}

bool CrossLevelsConfig::CheckPrerequisites(const std::vector<std::type_index>& optionalTypes) const {
  return PrerequisiteHelper::CheckPrerequisites(prereqs, optionalTypes);
}
