#pragma once

#include <memory>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Type.h"

/// Searches in the lists of configuration: conditions, rewards, costs. Any place in one may be empty.
namespace Entries {

/// Subclasses count.
template <class T>
std::vector<std::shared_ptr<T>> AllOf(const auto& list) {
  std::vector<std::shared_ptr<T>> found;
  for (const auto& entry : list)
    if (auto typed = std::dynamic_pointer_cast<T>(entry)) found.push_back(std::move(typed));
  return found;
}

template <class T>
std::shared_ptr<T> FirstOf(const auto& list, const auto& matches) {
  for (const auto& entry : list)
    if (auto typed = std::dynamic_pointer_cast<T>(entry); typed && matches(*typed)) return typed;
  return nullptr;
}

/// For a list that should hold at most one: warns of more.
template <class T>
std::shared_ptr<T> SingleOf(const auto& list) {
  const auto found = AllOf<T>(list);
  if (found.size() > 1)
    Log::Warning("Multiple instances of " + NameOf<T>() + " detected; the first instance was considered.");
  return found.empty() ? nullptr : found.front();
}

}  // namespace Entries
