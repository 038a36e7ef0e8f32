#include "economy/conditions/features/IAPBundleActivePrerequisite.h"

#include "engine/core/Describe.h"
#include "foundation/hooks/ShopHooks.h"

REGISTER_TYPE(IAPBundleActivePrerequisite)

bool IAPBundleActivePrerequisite::Check() const {
  return IsSet(name, "name") && FeatureHooks::isBundleActive(name) == active;
}
