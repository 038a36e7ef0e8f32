#include "economy/conditions/PlatformPrerequisite.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "foundation/device/SystemInfoHelper.h"

REGISTER_TYPE(PlatformPrerequisite)

bool PlatformPrerequisite::Check() const {
  return Require(platforms.has_value(), "platforms") &&
         std::ranges::count(*platforms, Quorvane::SystemInfoHelper::platform()) > 0;
}
