/*
 * Joins a list of conditions with "and" or "or", and forces the group by forcing its members
 * through PrerequisiteHelper.
 */
#include "economy/conditions/ComplexPrerequisite.h"

#include <algorithm>

#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(ComplexPrerequisite)

using namespace PrerequisiteHelper;

bool ComplexPrerequisite::IsComplete() const {
  return IsSet(operatorType, "operatorType") && Require(!prereqs.empty(), "prereqs");
}

// Null entries count as passed under "and" but can't satisfy "or": a list of nulls alone holds for
// the first and fails for the second.
bool ComplexPrerequisite::Holds() const {
  if (operatorType == "and") return CheckPrerequisites(prereqs);
  if (operatorType == "or")
    return std::ranges::any_of(prereqs, [](const auto& prereq) { return prereq && prereq->Check(); });
  Log::Warning("Cannot check prerequisite; unsupported operator type \"" + operatorType + '"');
  return false;
}

// Making "and" fail or "or" pass takes one member; the opposite cases go through the whole list.
bool ComplexPrerequisite::Force(bool passes) {
  if (operatorType == "and")
    return passes ? TryValidateAllPrerequisites(prereqs) : TryInvalidateOnePrerequisite(prereqs);
  if (operatorType == "or")
    return passes ? TryValidateOnePrerequisite(prereqs) : TryInvalidateAllPrerequisites(prereqs);
  Log::Warning("Unsupported operator type \"" + operatorType + '"');
  return false;
}
