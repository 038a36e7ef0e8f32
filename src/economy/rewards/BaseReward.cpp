/*
 * Holds defaults that rewards share: a description built from a key and replacements, the class
 * name as summary, and warnings about wrong use. Localize is final, so a reward changes its text
 * through GetLocalizationKey and GetLocalizationReplacements.
 */
#include "economy/rewards/BaseReward.h"

#include <fmt/format.h>

#include "content/texts/LocalizationManager.h"
#include "economy/Reporting.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(BaseReward)

std::string BaseReward::GetLocalizationKey() const {
  return Reporting::GetDescriptionKey(*this, /*hasIcon=*/false);
}

std::string BaseReward::Localize(int applicationCount) const {
  return LocalizationManager::instance().GetPrefixedText("RewardDescription_", GetLocalizationKey(),
                                                         GetLocalizationReplacements(applicationCount));
}

std::string BaseReward::Summarize() const {
  return ClassName(*this);
}

// Only reports; the caller has to stop by itself, as ResourceReward::Apply does by returning no
// rewards.
bool BaseReward::Require(bool isSet, const char* field) const {
  if (!isSet) Log::Warning(fmt::format("Cannot apply {}; \"{}\" field is not set.", ClassName(*this), field));
  return isSet;
}

void BaseReward::WarnOfApplicationCount(int applicationCount) const {
  if (applicationCount != 1) Log::Warning(ClassName(*this) + " does not support applicationCount parameter.");
}
