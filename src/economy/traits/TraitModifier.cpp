/*
 * Gives a modifier a non-empty id and refreshes its value on the first read in a frame.
 */
#include "economy/traits/TraitModifier.h"

#include <utility>

#include "engine/core/Clock.h"

TraitModifier::TraitModifier(std::string id, double value)
    : id(id.empty() ? DEFAULT_ID : std::move(id)), m_modValue(value) {}

double TraitModifier::modValue() {
  // The frame is stored before the calculation, so reading modValue from within it gives the
  // previous value instead of recursing.
  if (std::exchange(m_lastFrameCalculation, Clock::Frame()) != Clock::Frame()) CalculateModValue();
  return m_modValue;
}
