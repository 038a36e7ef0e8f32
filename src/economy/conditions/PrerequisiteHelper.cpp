#include "economy/conditions/PrerequisiteHelper.h"

#include <algorithm>

bool PrerequisiteHelper::CheckPrerequisites(const Prerequisites& prereqs) {
  return std::ranges::all_of(prereqs, [](const auto& entry) { return !entry || entry->Check(); });
}
