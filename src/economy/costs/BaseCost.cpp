/*
 * Holds the payment gate and the description texts that costs share. TryDeduct is final, so a
 * subclass supplies only the check and DeductInternal, which does the paying. Localize likewise
 * fixes the text prefix and lets subclasses choose the key and the replacements.
 */
#include "economy/costs/BaseCost.h"

#include <fmt/format.h>

#include "content/texts/LocalizationManager.h"
#include "economy/Reporting.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(BaseCost)

std::shared_ptr<ICost> BaseCost::TryDeduct(int deductionCount, bool skipCheck) {
  // With skipCheck the caller must have checked already, as CostHelper::DeductCosts does for its
  // whole list.
  if (skipCheck || Check(deductionCount)) return DeductInternal(deductionCount);
  Log::Warning("Cannot deduct cost; not enough resources.");
  return nullptr;
}

std::string BaseCost::Localize(int deductionCount) const {
  return LocalizationManager::instance().GetPrefixedText("CostDescription_", GetLocalizationKey(),
                                                         GetLocalizationReplacements(deductionCount));
}

std::string BaseCost::GetLocalizationKey() const {
  return Reporting::GetDescriptionKey(*this, /*hasIcon=*/false);
}

std::string BaseCost::Summarize() const {
  return ClassName(*this);
}

bool BaseCost::Require(bool isSet, const char* field, bool suppressDebugLog) const {
  if (!isSet && !suppressDebugLog)
    Log::Warning(fmt::format("{} is not valid; \"{}\" field is not set.", ClassName(*this), field));
  return isSet;
}
