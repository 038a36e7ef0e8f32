/*
 * Reads and changes a resource amount for the comparison base class, with 0 refused both as the
 * configured amount and as a value to force.
 */
#include "economy/conditions/holdings/ResourceAmountPrerequisite.h"

#include "economy/Amounts.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(ResourceAmountPrerequisite)

auto ResourceAmountPrerequisite::GetLocalizationReplacements() const -> Replacements {
  return {{"resource", ResourceManager::instance().LocalizeResourceName(resourceName)},
          {"amount", std::to_string(amount)}};
}

bool ResourceAmountPrerequisite::IsComplete() const {
  return IsSet(resourceName, "resourceName") && Require(amount != 0, "amount");
}

std::optional<int> ResourceAmountPrerequisite::GetCurrentValue() const {
  return ResourceManager::instance().GetResourceAmount(resourceName);
}

bool ResourceAmountPrerequisite::SetCurrentValue(int value) {
  if (value == 0) return false;
  auto& resources = ResourceManager::instance();
  // The manager takes a change, not a target: to get from 20 to 50, the amount is modified by 50 +
  // (-20) = 30.
  resources.ModifyResourceAmount(resourceName,
                                 Amounts::Sum(value, -resources.GetResourceAmount(resourceName)));
  return true;
}
