/*
 * Checks the objectives in order up to the first that fails; an empty list holds.
 */
#include "plate/objectives/ObjectiveHelper.h"

#include <algorithm>

bool ObjectiveHelper::CheckObjectives(const Objectives& objectives) {
  return std::ranges::all_of(objectives, [](const auto& entry) { return !entry || entry->Check(); });
}
