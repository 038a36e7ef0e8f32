/*
 * Looks up a description by class and trait, as in AddTraitMultiplierEffect_speed for a trait
 * "speed", and passes the replacements for its placeholders.
 */
#include "economy/effects/BaseTraitEffect.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(BaseTraitEffect)

std::string BaseTraitEffect::GetLocalizedDescription(int applicationCount) const {
  return LocalizationManager::instance().GetPrefixedText("EffectDescription_", GetLocalizationKey(),
                                                         GetLocalizationReplacements(applicationCount));
}
