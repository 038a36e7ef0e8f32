/*
 * Looks up the lock by name and compares its state with the wanted one; without a lock that
 * comparison is never reached.
 */
#include "economy/conditions/features/FeatureLockedPrerequisite.h"

#include "engine/core/Describe.h"
#include "ui/features/FeatureLockHelper.h"

REGISTER_TYPE(FeatureLockedPrerequisite)

bool FeatureLockedPrerequisite::Check() const {
  if (!IsSet(name, "name")) return false;
  const auto lock = FeatureLockHelper::GetFeatureLockConfigByName(name);
  return lock && FeatureLockHelper::IsLocked(lock) == locked;
}
