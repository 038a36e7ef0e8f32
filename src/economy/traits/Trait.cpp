/*
 * Works out a trait's value from its base and modifiers and keeps it for the frame, until a change
 * made through the trait drops it.
 */
#include "economy/traits/Trait.h"

#include "economy/traits/TraitModifier.h"
#include "engine/core/Clock.h"

double Trait::traitValue() const {
  // SetModValue on an attached modifier doesn't reach this stamp, so a value already read this
  // frame stays until the next.
  if (m_lastFrameCalculation != Clock::Frame()) {
    m_traitValue = CalculateTraitValue();
    m_lastFrameCalculation = Clock::Frame();
  }
  return m_traitValue;
}

double Trait::CalculateTraitValue() const {
  double value = m_baseValue;
  // Multipliers compound: a base of 10 with 0.5 and 0.2 gives 15, then 18; an additive of 3 makes
  // 21.
  for (const auto& multiplier : m_multipliers) value += value * multiplier->modValue();
  for (const auto& additive : m_additives) value += additive->modValue();
  return value;
}

void Trait::SetBaseValue(double value) {
  m_baseValue = value;
  m_lastFrameCalculation = STALE;
}

void Trait::Add(Modifiers& modifiers, std::shared_ptr<TraitModifier> modifier) {
  if (modifier) modifiers.push_back(std::move(modifier));
  m_lastFrameCalculation = STALE;
}

void Trait::Remove(Modifiers& modifiers, const std::string& id) {
  std::erase_if(modifiers, [&](const auto& modifier) { return modifier->id == id; });
  m_lastFrameCalculation = STALE;
}
