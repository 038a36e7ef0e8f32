/*
 * Builds objectives out of other conditions by turning them into a pair of amounts, required and
 * current. The complex one counts how many of its parts pass, the cumulative one adds up their
 * amounts, and the third turns a prerequisite into 0 or 1. Missing fields give 0.
 */
#include "plate/objectives/CompositeObjectives.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/config/IPrerequisite.h"

REGISTER_TYPE(ComplexObjective)
REGISTER_TYPE(CumulativeObjective)
REGISTER_TYPE(PrerequisiteObjective)

static constexpr std::string_view AND = "and", OR = "or";

// Both amounts ask this first, since they dereference objectives.
bool ComplexObjective::CanEvaluate() const {
  if (!IsFieldSet(!operatorType.empty(), "operatorType") || !IsFieldSet(objectives != nullptr, "objectives"))
    return false;
  if (operatorType == AND || operatorType == OR) return true;
  Log::Warning("Cannot evaluate objective; unsupported operator type \"" + operatorType + '"');
  return false;
}

int ComplexObjective::GetRequiredAmount() const {
  if (!CanEvaluate()) return 0;
  return operatorType == AND ? int(objectives->size()) : 1;
}

int ComplexObjective::GetCurrentAmount() const {
  if (!CanEvaluate()) return 0;
  const auto passes = [](const auto& objective) { return objective && objective->Check(); };
  // A null entry counts in the required size but not here: three entries, one of them null, reach
  // 2 of 3 at best.
  if (operatorType == AND) return int(std::ranges::count_if(*objectives, passes));
  return std::ranges::any_of(*objectives, passes) ? 1 : 0;
}

int CumulativeObjective::GetRequiredAmount() const {
  return IsFieldSet(requiredAmount != 0, "requiredAmount") ? requiredAmount : 0;
}

int CumulativeObjective::GetCurrentAmount() const {
  if (!IsFieldSet(!objectives.empty(), "objectives")) return 0;
  int sum = 0;
  // Amounts aren't capped at each objective's own goal: 7 of 5 and 1 of 5 add up to 8.
  for (const auto& objective : objectives)
    if (objective) sum += objective->GetCurrentAmount();
  return sum;
}

int PrerequisiteObjective::GetCurrentAmount() const {
  return IsFieldSet(prereq != nullptr, "prereq") && prereq->Check() ? 1 : 0;
}
