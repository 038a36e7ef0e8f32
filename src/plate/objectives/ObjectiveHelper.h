#pragma once

#include "engine/core/Log.h"
#include "plate/objectives/IObjective.h"

namespace ObjectiveHelper {

/// Whether all hold; empty places in the list don't count.
bool CheckObjectives(const Objectives& objectives);

template <class T>
std::vector<std::shared_ptr<T>> GetObjectives(const Objectives& objectives) {
  std::vector<std::shared_ptr<T>> found;
  for (const auto& objective : objectives)
    if (auto match = std::dynamic_pointer_cast<T>(objective)) found.push_back(std::move(match));
  return found;
}

/// For a class of which the list should hold one at most.
template <class T>
std::shared_ptr<T> GetObjective(const Objectives& objectives) {
  const auto found = GetObjectives<T>(objectives);
  if (found.size() > 1)
    Log::Warning("Multiple instances of " + NameOf<T>() + " detected; the first instance was considered.");
  return found.empty() ? nullptr : found.front();
}

}  // namespace ObjectiveHelper
