/*
 * Guards a pair of hooks with a flag, so that ApplyInternal and RemoveInternal take turns.
 * Subclasses override the hooks, while Apply and Remove are final and keep the order.
 */
#pragma once

#include <fmt/core.h>

#include "engine/core/Log.h"
#include "engine/core/Type.h"

/// Of all that is applied once and removed once, for each family's IApplicator.
template <class TInterface>
class BaseApplicator : public TInterface {
 public:
  bool applied() const final { return m_applied; }

  void Apply() final {
    // A second Apply changes nothing; without this, one Remove could not undo both.
    if (m_applied) return WarnOutOfTurn("Cannot apply; already applied.");
    CheckFields();
    ApplyInternal();
    // Set last, so applied() is still false while ApplyInternal runs, and stays false if that
    // throws.
    m_applied = true;
  }

  void Remove() final {
    if (!m_applied) return WarnOutOfTurn("Cannot remove; not applied.");
    RemoveInternal();
    m_applied = false;
  }

 protected:
  static constexpr const char* APPLY_FIELD_WARNING = "Cannot apply {0}; \"{1}\" field is invalid.";

  virtual void CheckFields() const {}  ///< only warns: what can be applied is
  virtual void WarnOutOfTurn(const char* warning) const { Log::Warning(warning); }
  virtual void ApplyInternal() {}
  virtual void RemoveInternal() {}
  void WarnOfInvalidField(const char* field) const {
    Log::Warning(fmt::format(APPLY_FIELD_WARNING, ClassName(*this), field));
  }

 private:
  bool m_applied = false;
};
