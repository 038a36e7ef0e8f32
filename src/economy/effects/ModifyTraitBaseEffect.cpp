/*
 * Multiplies a delta by the count and hands it to an applicator that shifts the trait's base
 * value. The same product, formatted to suit the trait, fills the "delta" placeholder of the
 * description.
 */
#include "economy/effects/ModifyTraitBaseEffect.h"

#include <cmath>

#include "economy/effects/IEffect.h"
#include "economy/effects/TraitEffectApplicators.h"
#include "economy/traits/TraitUtil.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/text/Numbers.h"
#include "foundation/text/StringUtil.h"

REGISTER_TYPE(ModifyTraitBaseEffect)

std::shared_ptr<IEffectApplicator> ModifyTraitBaseEffect::GetApplicator(const std::string& id,
                                                                        int applicationCount) {
  return std::make_shared<ModifyTraitBaseEffectApplicator>(shared_from_this(), id, std::vector{trait},
                                                           *GetValue(applicationCount), applicationCount);
}

std::optional<double> ModifyTraitBaseEffect::GetValue(int applicationCount) const {
  // A delta of 2 applied 3 times is 6; a negative delta lowers the base.
  return EffectUtil::GetApplicationValue(delta, applicationCount);
}

std::string ModifyTraitBaseEffect::GetFormattedValue(int applicationCount) const {
  const double value = *GetValue(applicationCount);
  if (TraitUtil::IsItemCostMultiplierTrait(trait))
    return Quorvane::StringUtil::FormatPercent(std::abs(value) * 100);
  // The roundings differ when the value does not fit an int: 2.4 passes as 2, while 3000000000 is
  // logged and gives an empty text. Unlike the branch above, this one keeps the sign.
  if (RoundToInt(value) == RoundHalfToEven(value)) return Quorvane::StringUtil::FormatInt(RoundToInt(value));
  Log::Warning("Cannot format " + PlainText(value) + "; it is too large for an integer.");
  return "";
}

auto ModifyTraitBaseEffect::GetLocalizationReplacements(int applicationCount) const -> Replacements {
  return {{"delta", GetFormattedValue(applicationCount)}};
}
