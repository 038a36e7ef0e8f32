/*
 * Works out what one spelled word adds to an objective about letters. GetLetterSetPatternCount
 * branches on the objective's type: the name of a set is looked up in the config and its letters
 * are counted in the word, while a pattern is matched at its location. Both sides are put in upper
 * case before they are compared. Input that can't be evaluated adds nothing.
 */
#include "plate/objectives/LetterSetsHelper.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "engine/core/Utf8.h"
#include "foundation/config/ConfigManager.h"
#include "plate/objectives/IStatisticObjectiveLettersEvaluator.h"

REGISTER_TYPE(LetterSetsConfig)

namespace LetterSetsHelper {

using Utf8::ToUpper;

/// Warns, and gives the answer that counts for nothing.
template <class Answer>
static Answer Refuse(const std::string& warning) {
  Log::Warning(warning);
  // Value-initialized: 0 for int, false for bool, an empty string for std::string.
  return {};
}

std::shared_ptr<LetterSetsConfig> GetConfig() {
  return ConfigManager::instance().GetConfig<LetterSetsConfig>("config", "LetterSetsConfig");
}

std::string GetLetterSet(const std::string& letterSetName) {
  // An empty name skips the config and gives an empty set without a warning;
  // GetLetterSetUsageCount warns once it receives that set.
  const auto config = letterSetName.empty() ? nullptr : GetConfig();
  if (!config) return "";
  if (config->letterSets.empty())
    return Refuse<std::string>("Cannot get count of letters used; config.letterSet is not set");

  const auto found = config->letterSets.find(letterSetName);
  if (found == config->letterSets.end() || found->second.empty())
    return Refuse<std::string>("Cannot get count of letters used; data is not set for " + letterSetName);
  return found->second;
}

int GetLetterSetUsageCount(const std::string& word, const std::string& letterSet) {
  if (word.empty()) return Refuse<int>("Cannot get count of letters used; word is not set");
  if (letterSet.empty()) return Refuse<int>("Cannot get count of letters used; letterSet is not set for ");

  const std::string letters = ToUpper(letterSet);
  // Counts places in the word, not different letters: "letter" with the set "et" gives 4.
  return int(std::ranges::count_if(ToUpper(word),
                                   [&](char letter) { return letters.find(letter) != letters.npos; }));
}

bool HasMatchingPattern(const std::string& word, const std::string& pattern, const std::string& compareType) {
  using namespace StatisticObjectiveLetterPatternLocation;
  // Unlike the missing arguments below, an empty word is simply no match and logs nothing.
  if (word.empty()) return false;
  if (pattern.empty()) return Refuse<bool>("Cannot evaluate pattern; pattern is not set");
  if (compareType.empty()) return Refuse<bool>("Cannot evaluate pattern; comopareType is not set");

  const std::string text = ToUpper(word), part = ToUpper(pattern);
  if (compareType == STARTS_WITH) return text.starts_with(part);
  if (compareType == ENDS_WITH) return text.ends_with(part);
  if (compareType == ANYWHERE) return text.find(part) != text.npos;
  return Refuse<bool>("Cannot evaluate pattern in word; compare type " + compareType + " is not supported");
}

int GetLetterSetPatternCount(const IStatisticObjectiveLettersEvaluator* objective, const std::string& word) {
  if (!objective) return 0;
  if (word.empty()) return Refuse<int>("Cannot evaluate letter set objective; word is not set");

  const std::string type = objective->GetterSetType();
  if (type == StatisticObjectiveLetterSetType::SET)
    return GetLetterSetUsageCount(word, GetLetterSet(objective->GetLetterSet()));
  // A pattern counts once for a word, however often it occurs: "an" anywhere in "banana" gives 1,
  // not 2.
  if (type == StatisticObjectiveLetterSetType::PATTERN)
    return HasMatchingPattern(word, objective->GetLetterSet(), objective->LetterSetLocation()) ? 1 : 0;
  return 0;
}

}  // namespace LetterSetsHelper
