#include "economy/conditions/features/IAPPurchaseCountPrerequisite.h"

#include "engine/core/Describe.h"
#include "foundation/hooks/ShopHooks.h"

REGISTER_TYPE(IAPPurchaseCountPrerequisite)

IAPPurchaseCountPrerequisite::IAPPurchaseCountPrerequisite(std::string name, int count,
                                                           std::string comparison)
    : name(std::move(name)), count(count) {
  comparisonType = std::move(comparison);
}

int IAPPurchaseCountPrerequisite::GetPurchaseCounter() const {
  return name.empty() ? 0 : FeatureHooks::getBundlePurchaseCounter(name);
}

bool IAPPurchaseCountPrerequisite::SetCurrentValue(int value) {
  return FeatureHooks::setBundlePurchaseCounter(name, value);
}
