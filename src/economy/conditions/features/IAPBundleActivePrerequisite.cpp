/*
 * Resolves the bundle by name, then compares its active state with the wanted one; without a
 * bundle there is nothing to compare.
 */
#include "economy/conditions/features/IAPBundleActivePrerequisite.h"

#include "engine/core/Describe.h"
#include "shop/core/IAPManager.h"

REGISTER_TYPE(IAPBundleActivePrerequisite)

bool IAPBundleActivePrerequisite::Check() const {
  if (!IsSet(name, "name")) return false;
  const auto& store = IAPManager::instance();
  const auto bundle = store.GetBundleConfig(name);
  return bundle && store.IsBundleActive(*bundle) == active;
}
