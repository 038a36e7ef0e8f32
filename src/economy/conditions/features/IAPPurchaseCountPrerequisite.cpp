/*
 * Supplies a bundle's purchase counter to the comparison base class, for reading and for writing.
 */
#include "economy/conditions/features/IAPPurchaseCountPrerequisite.h"

#include "engine/core/Describe.h"
#include "shop/core/IAPManager.h"

REGISTER_TYPE(IAPPurchaseCountPrerequisite)

IAPPurchaseCountPrerequisite::IAPPurchaseCountPrerequisite(std::string name, int count,
                                                           std::string comparison)
    : name(std::move(name)), count(count) {
  // An inherited member cannot stand in the initializer list, so it is assigned here.
  comparisonType = std::move(comparison);
}

int IAPPurchaseCountPrerequisite::GetPurchaseCounter() const {
  const auto& store = IAPManager::instance();
  // The name is tested here too, since this public method can be called without IsComplete.
  return !name.empty() && store.GetBundleConfig(name) ? store.GetBundlePurchaseCounter(name) : 0;
}

bool IAPPurchaseCountPrerequisite::SetCurrentValue(int value) {
  auto& store = IAPManager::instance();
  return store.GetBundleConfig(name) && store.SetBundlePurchaseCounter(name, value);
}
