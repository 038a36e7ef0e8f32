/*
 * Holds at most one mechanic for a cell and keeps what the cell shows in step with it. Apply and
 * Remove both call the mechanic's Show, while Forget drops it without touching the cell. The cell
 * is held by reference, so it must outlive this object.
 */
#pragma once

#include <memory>
#include <utility>

#include "engine/core/Log.h"
#include "modes/blitz/words/BlitzMechanics.h"

/// A cell's place for one mechanic of its family.
template <class TMechanic>
class BlitzMechanicApplicator {
 public:
  explicit BlitzMechanicApplicator(typename TMechanic::Cell& cell) : m_cell(cell) {}
  BlitzMechanicApplicator(const BlitzMechanicApplicator&) = delete;

  const std::shared_ptr<TMechanic>& mechanic() const { return m_mechanic; }
  bool applied() const { return m_mechanic != nullptr; }

  void Apply(std::shared_ptr<TMechanic> mechanic) {
    // A second mechanic is refused, not swapped in: the first stays until Remove or Forget.
    if (applied()) return Log::Warning("Cannot apply mechanic; a mechanic is already applied.", &m_cell);
    m_mechanic = std::move(mechanic);
    if (m_mechanic) m_mechanic->Show(m_cell, /*applied=*/true);
  }

  void Remove() {
    if (!applied()) return Log::Warning("Cannot remove mechanic; a mechanic is not applied.", &m_cell);
    // The member is already empty when Show runs, and the temporary keeps the mechanic alive until
    // Show returns.
    std::exchange(m_mechanic, nullptr)->Show(m_cell, /*applied=*/false);
  }

  void Forget() { m_mechanic = nullptr; }  ///< for a cell that empties itself

  Routine OnWordSpelled() const { return m_mechanic ? m_mechanic->TriggerEffect(m_cell) : Routine(); }

 private:
  typename TMechanic::Cell& m_cell;
  std::shared_ptr<TMechanic> m_mechanic;
};

using BlitzSlotMechanicApplicator = BlitzMechanicApplicator<IBlitzSlotMechanic>;
using BlitzWordMechanicApplicator = BlitzMechanicApplicator<IBlitzWordMechanic>;
