#pragma once

#include <utility>

/// Gives a hook, or any other variable, another value as long as it lives.
///
///   const Override spent(LocalAdMediation::instance().hasVideos, false);
template <class T>
class Override {
 public:
  Override(T& variable, std::type_identity_t<T> value)
      : m_variable(variable), m_before(std::exchange(variable, std::move(value))) {}
  ~Override() { m_variable = std::move(m_before); }
  Override(const Override&) = delete;

 private:
  T& m_variable;
  T m_before;
};
