#pragma once

#include <utility>

/// Runs a function when its scope ends. In a routine that is also when the routine is stopped half-way:
///
///   m_busy = true;
///   const ScopeExit done([this] { m_busy = false; });
template <class Function>
class [[nodiscard]] ScopeExit {
 public:
  explicit ScopeExit(Function function) : m_function(std::move(function)) {}
  ScopeExit(const ScopeExit&) = delete;
  ~ScopeExit() { m_function(); }

 private:
  Function m_function;
};
