/*
 * Looks for the current platform in the list; an absent list fails with a warning, an empty one
 * without.
 */
#include "economy/conditions/PlatformPrerequisite.h"

#include "engine/core/Describe.h"
#include "foundation/device/SystemInfoHelper.h"
#include "foundation/util/Lists.h"

REGISTER_TYPE(PlatformPrerequisite)

bool PlatformPrerequisite::Check() const {
  return Require(platforms.has_value(), "platforms") &&
         Contains(*platforms, Quorvane::SystemInfoHelper::platform());
}
