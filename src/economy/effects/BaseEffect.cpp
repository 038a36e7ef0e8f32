/*
 * Registers the effect bases and looks up a default description by class name, which ignores the
 * application count.
 */
#include "economy/effects/BaseEffect.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(IEffect)
REGISTER_TYPE(BaseEffect)
REGISTER_TYPE(BaseAdditiveEffect)

std::string BaseEffect::GetLocalizedDescription(int) const {
  return LocalizationManager::instance().GetPrefixedText("EffectDescription_", ClassName(*this));
}
