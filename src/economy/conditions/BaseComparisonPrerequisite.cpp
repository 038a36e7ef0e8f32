/*
 * Answers a condition by comparing the player's number with the configured one, and forces it by
 * writing a number that ValidatableUtil picks for the same comparison.
 */
#include "economy/conditions/BaseComparisonPrerequisite.h"

#include "engine/core/Describe.h"
#include "foundation/util/ComparisonUtil.h"
#include "foundation/util/ValidatableUtil.h"

REGISTER_TYPE(BaseComparisonPrerequisite)

bool BaseComparisonPrerequisite::Holds() const {
  const std::optional<int> current = GetCurrentValue();
  return current && ComparisonUtil::Compare(*current, GetConfiguredValue(), comparisonType);
}

bool BaseComparisonPrerequisite::Force(bool passes) {
  const int target = passes ? ValidatableUtil::GetValidValue(GetConfiguredValue(), comparisonType)
                            : ValidatableUtil::GetInvalidValue(GetConfiguredValue(), comparisonType);
  // UNDEFINED_INT means that no fitting number was found, so nothing is written.
  return target != ValidatableUtil::UNDEFINED_INT && SetCurrentValue(target);
}
