/*
 * Applies and removes the parts in list order; an empty list or null part is warned of on
 * applying, but stops nothing.
 */
#include "economy/effects/ComplexEffectApplicator.h"

void ComplexEffectApplicator::ApplyInternal() {
  Require(!m_effectApplicators.empty(), "effectApplicators");
  for (const auto& applicator : m_effectApplicators)
    if (Require(bool(applicator), "effectApplicator")) applicator->Apply();
}

void ComplexEffectApplicator::RemoveInternal() {
  for (const auto& applicator : m_effectApplicators)
    if (applicator) applicator->Remove();
}
