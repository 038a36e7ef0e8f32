#pragma once

#include "engine/core/Log.h"

/// For a family's IApplicator: it is applied once and removed once.
template <class TInterface>
class BaseApplicator : public TInterface {
 public:
  bool applied() const final { return m_applied; }

  void Apply() final {
    if (m_applied) return Log::Warning("Cannot apply; already applied.");
    ApplyInternal();
    m_applied = true;
  }

  void Remove() final {
    if (!m_applied) return Log::Warning("Cannot remove; not applied.");
    RemoveInternal();
    m_applied = false;
  }

 protected:
  virtual void ApplyInternal() {}
  virtual void RemoveInternal() {}

 private:
  bool m_applied = false;
};
