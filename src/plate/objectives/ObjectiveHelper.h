#pragma once

#include "economy/Entries.h"
#include "plate/objectives/IObjective.h"

namespace ObjectiveHelper {

/// Whether all hold; empty places in the list don't count.
bool CheckObjectives(const Objectives& objectives);

template <class T>
std::vector<std::shared_ptr<T>> GetObjectives(const Objectives& objectives) {
  return Entries::AllOf<T>(objectives);
}

/// For a class of which the list should hold one at most.
template <class T>
std::shared_ptr<T> GetObjective(const Objectives& objectives) {
  return Entries::SingleOf<T>(objectives);
}

}  // namespace ObjectiveHelper
