/*
 * Builds the names of the statistics that these objectives read, and the replacements for their
 * descriptions. The inherited GetCurrentAmount looks up its value under the result of
 * GetStatisticName, so the strings put together here have to agree with those under which the
 * statistics are recorded. The replacements start from the base's map, to which each class adds
 * its own entries.
 */
#include "plate/objectives/StatisticObjectives.h"

#include "content/texts/LocalizationManager.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(StatisticObjective)
REGISTER_TYPE(WordLengthStatisticObjective)
REGISTER_TYPE(LetterPatternStatisticObjective)
REGISTER_TYPE(LetterSetUsageStatisticObjective)
REGISTER_TYPE(ResourceCollectedStatisticObjective)

using Replacements = BaseObjective::Replacements;

std::string WordLengthStatisticObjective::GetStatisticName() const {
  return StatisticName::SPELL_WORD_LENGTH + std::to_string(length);
}

Replacements& WordLengthStatisticObjective::GetLocalizationReplacements() const {
  // Has to stay a reference: the entry then lands in the base's map, while returning a local copy
  // by reference would dangle.
  Replacements& replacements = BaseStatisticObjective::GetLocalizationReplacements();
  replacements["length"] = std::to_string(length);
  return replacements;
}

std::string LetterPatternStatisticObjective::GetStatisticName() const {
  // Pattern and location both go into the name, so "ing" at the end (ing_ew) and "ing" anywhere
  // (ing_aw) are separate statistics.
  return StatisticName::PREF_SPELL_WORD_PATTERN + pattern + '_' + location;
}

Replacements& LetterPatternStatisticObjective::GetLocalizationReplacements() const {
  Replacements& replacements = BaseStatisticObjective::GetLocalizationReplacements();
  replacements["pattern"] = pattern;
  return replacements;
}

std::string LetterSetUsageStatisticObjective::GetStatisticName() const {
  // The set's name goes in, not its letters, so editing the letters in the config leaves the
  // statistic's name as it was.
  return letterSet + StatisticName::SUF_LETTER_SET_USAGE;
}

Replacements& LetterSetUsageStatisticObjective::GetLocalizationReplacements() const {
  Replacements& replacements = BaseStatisticObjective::GetLocalizationReplacements();
  replacements["letterSet"] = LocalizationManager::instance().GetPrefixedText("LetterSetName_", letterSet);
  return replacements;
}

std::string ResourceCollectedStatisticObjective::GetStatisticName() const {
  // A single mode adds its name after an underscore; ALL_MODES adds nothing, not even the
  // underscore.
  const std::string mode = gameMode == StatisticName::ALL_MODES ? "" : '_' + gameMode;
  return StatisticName::PRE_RESOURCE + resourceName + mode + StatisticName::SUF_EARNED;
}

Replacements& ResourceCollectedStatisticObjective::GetLocalizationReplacements() const {
  const auto& texts = LocalizationManager::instance();
  Replacements& replacements = BaseStatisticObjective::GetLocalizationReplacements();
  replacements["gameMode"] = texts.GetPrefixedText("GameModeName_", gameMode);
  replacements["resourceIconAmount"] =
      ResourceManager::instance().LocalizeResource(resourceName, GetRequiredAmount(), /*optionalIcon=*/true);
  replacements["resourceName"] = texts.GetPrefixedText("ResourceName_", resourceName);
  return replacements;
}
