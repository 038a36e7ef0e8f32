#pragma once

#include <memory>
#include <utility>

#include "engine/core/Log.h"
#include "modes/blitz/mechanics/IBlitzMechanic.h"

/// A base of its family's cell: the place for one mechanic.
template <class TMechanic>
class BlitzMechanicCarrier : public IBlitzSlot {
 public:
  using Applicator = typename TMechanic::Applicator;

  const std::shared_ptr<Applicator>& mechanicApplicator() const { return m_mechanicApplicator; }

  /// Null once it has been taken away.
  std::shared_ptr<TMechanic> GetAppliedMechanic() const {
    return m_mechanicApplicator && m_mechanicApplicator->applied() ? m_mechanicApplicator->mechanic()
                                                                   : nullptr;
  }

  void ApplyMechanic(const std::shared_ptr<TMechanic>& mechanic) {
    if (m_mechanicApplicator) return Log::Warning("Cannot apply mechanic; a mechanic is already applied.");
    if (!mechanic) return;
    m_mechanicApplicator = mechanic->GetApplicator(mechanic, *this);
    m_mechanicApplicator->Apply();
  }

  void RemoveMechanic() final {
    if (!m_mechanicApplicator) return Log::Warning("Cannot remove mechanic; a mechanic is not applied.");
    std::exchange(m_mechanicApplicator, nullptr)->Remove();
  }

  /// Nothing happens on a cell without one.
  Routine TriggerMechanic(const Ref<ILevelScreen>& screen) const {
    return m_mechanicApplicator ? m_mechanicApplicator->OnWordSpelled(screen) : Routine();
  }

 protected:
  void ForgetMechanic() { m_mechanicApplicator = nullptr; }  ///< for a cell that empties itself

 private:
  std::shared_ptr<Applicator> m_mechanicApplicator;
};
