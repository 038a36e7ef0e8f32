#pragma once

#include <cstdint>
#include <functional>

/// Two values that belong together, fit to be the key of a map: `Tuple(plateName, difficulty)`.
template <class Type1, class Type2>
class Tuple {
 public:
  Tuple(Type1 first, Type2 second) : m_first(std::move(first)), m_second(std::move(second)) {}

  const Type1& Item1() const { return m_first; }
  const Type2& Item2() const { return m_second; }

  bool operator==(const Tuple& other) const {
    return AreSame(m_first, other.m_first) && AreSame(m_second, other.m_second);
  }
  uint32_t GetHashCode() const { return HashOf(m_first) * 48879 + HashOf(m_second) + 461364045; }

 private:
  // Undefined numbers count as one value: a key that differs from itself could never be found again.
  template <class T>
  static bool AreSame(const T& a, const T& b) {
    return a == b || (a != a && b != b);
  }
  template <class T>
  static uint32_t HashOf(const T& value) {
    return value != value ? 0 : uint32_t(std::hash<T>()(value));
  }

  Type1 m_first;
  Type2 m_second;
};

template <class Type1, class Type2>
struct std::hash<Tuple<Type1, Type2>> {
  size_t operator()(const Tuple<Type1, Type2>& tuple) const { return tuple.GetHashCode(); }
};
