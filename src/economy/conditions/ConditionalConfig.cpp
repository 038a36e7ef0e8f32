/*
 * Passes a config's own conditions to PrerequisiteHelper.
 */
#include "economy/conditions/ConditionalConfig.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(ConditionalConfig)

bool ConditionalConfig::CheckPrerequisites() const {
  return PrerequisiteHelper::CheckPrerequisites(prereqs);
}

// Conditions of unlisted classes are skipped, so an empty `types` passes without asking one.
bool ConditionalConfig::CheckPrerequisites(const std::vector<std::type_index>& types) const {
  return PrerequisiteHelper::CheckPrerequisites(prereqs, types);
}
