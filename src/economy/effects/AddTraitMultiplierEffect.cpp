/*
 * Turns a fraction and a count into a trait modifier, wrapped in an applicator that adds it to the
 * trait and takes it away again. The same product feeds the modifier and the text.
 */
#include "economy/effects/AddTraitMultiplierEffect.h"

#include <cmath>

#include "economy/effects/IEffect.h"
#include "economy/effects/TraitEffectApplicators.h"
#include "economy/traits/TraitModifier.h"
#include "engine/core/Describe.h"
#include "foundation/text/StringUtil.h"

REGISTER_TYPE(AddTraitMultiplierEffect)

std::shared_ptr<IEffectApplicator> AddTraitMultiplierEffect::GetApplicator(const std::string& id,
                                                                           int applicationCount) {
  // The modifier carries the applicator's id, by which it is later removed. The dereference relies
  // on GetValue returning a number here, never nullopt.
  const auto modifier = std::make_shared<TraitModifier>(id, *GetValue(applicationCount));
  return std::make_shared<AddTraitMultiplierEffectApplicator>(shared_from_this(), std::vector{trait},
                                                              modifier, applicationCount);
}

std::optional<double> AddTraitMultiplierEffect::GetValue(int applicationCount) const {
  // Grows linearly and does not compound: 0.5 applied 3 times is 1.5.
  return EffectUtil::GetApplicationValue(percent, applicationCount);
}

std::string AddTraitMultiplierEffect::GetFormattedValue(int applicationCount) const {
  // Drops the sign, so -0.2 and 0.2 read alike and the surrounding text must tell the direction.
  return Quorvane::StringUtil::FormatPercent(std::abs(*GetValue(applicationCount)));
}

auto AddTraitMultiplierEffect::GetLocalizationReplacements(int applicationCount) const -> Replacements {
  return {{"percent", GetFormattedValue(applicationCount)}};
}
