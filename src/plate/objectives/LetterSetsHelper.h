#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/core/Type.h"

class IStatisticObjectiveLettersEvaluator;

struct LetterSetsConfig {
  std::map<std::string, std::string> letterSets;  ///< the letters of each, by its name

  BOOST_DESCRIBE_CLASS(LetterSetsConfig, (), (letterSets), (), ())
};

/// How much a spelled word counts towards an objective about letters. Case matters nowhere.
namespace LetterSetsHelper {

std::shared_ptr<LetterSetsConfig> GetConfig();
std::string GetLetterSet(const std::string& letterSetName);  ///< its letters; empty for an unknown one

/// How many of the word's letters are among these, each time they occur.
int GetLetterSetUsageCount(const std::string& word, const std::string& letterSet);
/// `compareType` is a StatisticObjectiveLetterPatternLocation.
bool HasMatchingPattern(const std::string& word, const std::string& pattern, const std::string& compareType);
/// For a set the number of its letters in the word; for a pattern 1 when the word has it.
int GetLetterSetPatternCount(const IStatisticObjectiveLettersEvaluator* objective, const std::string& word);

}  // namespace LetterSetsHelper
