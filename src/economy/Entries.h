/*
 * Template helpers that filter, search and copy configuration lists and maps. The typed searches
 * rest on a dynamic cast, which turns both an empty place and an entry of another type into null,
 * so one test skips both. Results hold shared pointers to the same entries, so changing an entry
 * through a result changes the configuration itself.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Type.h"

/// Searches in the lists and maps of configuration. Any place in a list may be empty.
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
  // The predicate runs after the cast has succeeded, so it may use its argument without a null
  // check. List order decides between several matches.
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

template <class T>
std::shared_ptr<T> Named(const std::vector<std::shared_ptr<T>>& list, const std::string& name) {
  return FirstOf<T>(list, [&](const T& entry) { return entry.name == name; });
}

/// None outside the list.
template <class T>
std::shared_ptr<T> At(const std::vector<std::shared_ptr<T>>& list, int index) {
  return index >= 0 && index < std::ssize(list) ? list[index] : nullptr;
}

// The list is taken by value, so the caller's own stays whole. An empty category matches nothing,
// not even entries whose category is empty too.
template <class T>
std::vector<std::shared_ptr<T>> InCategory(std::vector<std::shared_ptr<T>> list,
                                           const std::string& category) {
  std::erase_if(list,
                [&](const auto& entry) { return !entry || category.empty() || entry->category != category; });
  return list;
}

std::vector<std::string> Names(const auto& list) {
  std::vector<std::string> names;
  for (const auto& entry : list)
    if (entry) names.push_back(entry->name);
  return names;
}

// Because `more` is a copy unless it is moved in, a list can be appended to itself without its
// growth disturbing the loop.
template <class T>
void Append(std::vector<T>& list, std::vector<T> more) {
  for (T& entry : more) list.push_back(std::move(entry));
}

/// None, 0 or empty for a key that the map lacks.
template <class Map>
typename Map::mapped_type Find(const Map& map, const std::string& key) {
  // Searches once and doesn't insert, unlike operator[], so it works on a const map.
  const auto found = map.find(key);
  return found == map.end() ? typename Map::mapped_type() : found->second;
}

template <class Map>
std::vector<typename Map::mapped_type> Values(const Map& map) {
  std::vector<typename Map::mapped_type> values;
  for (const auto& [key, value] : map) values.push_back(value);
  return values;
}

}  // namespace Entries
