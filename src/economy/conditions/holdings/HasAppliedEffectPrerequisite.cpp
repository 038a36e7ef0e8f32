/*
 * Finds the effect class by name and compares whether such an effect is applied with the wanted
 * state.
 */
#include "economy/conditions/holdings/HasAppliedEffectPrerequisite.h"

#include "economy/effects/EffectManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(HasAppliedEffectPrerequisite)

bool HasAppliedEffectPrerequisite::Check() const {
  // A found type is kept; a failed lookup is repeated on the next check.
  if (!m_effectType) m_effectType = Type::Find(effectType);
  return Require(m_effectType, "effectType") &&
         EffectManager::instance().HasAppliedEffect(*m_effectType->cpp) == applied;
}
