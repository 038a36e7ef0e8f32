#pragma once

#include <algorithm>
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Type.h"

/// The members of an enumeration that has its BOOST_DESCRIBE_ENUM line.
namespace EnumUtil {

/// In the order of their values.
template <class T>
std::vector<T> GetValues() {
  std::vector<T> values;
  boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>(
      [&](auto member) { values.push_back(member.value); });
  std::sort(values.begin(), values.end());
  return values;
}

/// Its number, as text, for a value that has no name.
template <class T>
std::string GetName(T value) {
  std::string name = std::to_string(int64_t(value));
  boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>([&](auto member) {
    if (member.value == value) name = member.name;
  });
  return name;
}

template <class T>
std::vector<std::string> GetNames() {
  std::vector<std::string> names;
  for (const T value : GetValues<T>()) names.push_back(GetName(value));
  return names;
}

/// The member of exactly that name. Else the zero value, with a warning unless the text is empty.
template <class T>
T Parse(const std::string& value) {
  if (value.empty()) return T();
  for (const T member : GetValues<T>())
    if (GetName(member) == value) return member;
  Log::Warning("Cannot parse; " + value + " is not a member of the " + NameOf<T>() + " enum.");
  return T();
}

}  // namespace EnumUtil
