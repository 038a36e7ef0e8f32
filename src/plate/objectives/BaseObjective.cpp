/*
 * Derives progress, the pass check and the description from two amounts that subclasses supply.
 * Localize joins the text key with the replacements, which subclasses can extend.
 */
#include "plate/objectives/BaseObjective.h"

#include <fmt/core.h>

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "foundation/text/StringUtil.h"
#include "foundation/util/ComparisonUtil.h"

REGISTER_TYPE(BaseObjective)

int BaseObjective::GetRemainingProgress() const {
  // Goes below zero once the goal is exceeded: 12 of 10 gives -2.
  return GetRequiredAmount() - GetCurrentAmount();
}

bool BaseObjective::Check() const {
  const int required = GetRequiredAmount();
  if (required == 0) return false;
  const int current = GetCurrentAmount();
  // Without the test for 0, a comparison that favours small amounts would pass before anything was
  // done.
  return current != 0 && ComparisonUtil::Compare(current, required, GetComparisonType());
}

std::string BaseObjective::LocalizeRequiredAmount() const {
  return Quorvane::StringUtil::FormatInt(GetRequiredAmount());
}

std::string BaseObjective::LocalizeCurrentAmount() const {
  return Quorvane::StringUtil::FormatInt(GetCurrentAmount());
}

std::string BaseObjective::Localize() const {
  return LocalizationManager::instance().GetPrefixedText("ObjectiveDescription_", GetLocalizationKey(),
                                                         GetLocalizationReplacements());
}

std::string BaseObjective::GetLocalizationKey() const {
  return localizationKey && !localizationKey->empty() ? *localizationKey : ClassName(*this);
}

BaseObjective::Replacements& BaseObjective::GetLocalizationReplacements() const {
  // Goes in first, so a configured placeholder of the same name replaces it. Entries are
  // overwritten and never removed.
  m_localizationReplacements["requiredAmount"] = LocalizeRequiredAmount();
  for (const auto& [placeholder, textKey] : localizationReplacementKeys.value_or(Replacements()))
    if (!placeholder.empty())
      m_localizationReplacements[placeholder] = LocalizationManager::instance().GetText(textKey);
  return m_localizationReplacements;
}

std::shared_ptr<Sprite> BaseObjective::LoadSprite() const {
  return SpriteManager::instance().missingSprite;
}

bool BaseObjective::IsFieldSet(bool isSet, std::string_view field) const {
  if (!isSet) Log::Warning(fmt::format("Cannot check {}; \"{}\" field is not set.", ClassName(*this), field));
  // Handed back so that a getter can test the field and warn in one condition.
  return isSet;
}
