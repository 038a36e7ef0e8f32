/*
 * Compares the player's active variant with the configured one, and forces the outcome by
 * overriding the experiment's variant.
 */
#include "economy/conditions/features/ExperimentPrerequisite.h"

#include "engine/core/Describe.h"
#include "services/experiments/ExperimentManager.h"

REGISTER_TYPE(ExperimentPrerequisite)

bool ExperimentPrerequisite::IsComplete() const {
  return IsSet(experimentName, "experimentName") && IsSet(variantName, "variantName");
}

bool ExperimentPrerequisite::Holds() const {
  return ExperimentManager::instance().GetActiveVariantName(experimentName) == variantName;
}

// Failing means switching to the first other variant: with variants A and B and variantName A, it
// picks B. Without another variant it cannot be forced to fail.
bool ExperimentPrerequisite::Force(bool passes) {
  std::vector<std::string> candidates{variantName};
  if (!passes) {
    candidates = ExperimentManager::instance().GetVariantNames(experimentName);
    std::erase(candidates, variantName);
  }
  if (candidates.empty()) return false;
  ExperimentManager::instance().SetExperimentOverride(experimentName, candidates.front(), /*saveUser=*/true);
  return true;
}
