#include "economy/conditions/features/TrophyClaimedPrerequisite.h"

#include "engine/core/Describe.h"
#include "foundation/hooks/TrophyHooks.h"

REGISTER_TYPE(TrophyClaimedPrerequisite)

std::optional<int> TrophyClaimedPrerequisite::GetCurrentValue() const {
  return FeatureHooks::getClaimedTrophyTier(name);
}

bool TrophyClaimedPrerequisite::SetCurrentValue(int value) {
  return FeatureHooks::setClaimedTrophyTier(name, value);
}
