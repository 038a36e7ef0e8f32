#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"

/// How hard the crossword tool takes a word to be, by the lists in the tool data folder.
class CrossToolWords {
 public:
  /// Each gives how many it has read, or throws as ToolFiles does. The swear words come first: the next two
  /// lists leave them out.
  size_t LoadSwearWords();
  size_t LoadMasterWords() const;  ///< they are only counted
  size_t LoadCommonWords();
  size_t LoadWordDifficulty();
  /// In place of that file: grades from 0 to 1, as the game has them.
  void UseGrades(const OrderedMap<std::string, float>& grades);
  bool HasGrades() const { return !m_difficultyDict.empty(); }

  float GetWordDiff(const std::string& word) const;                ///< 0 to 1
  float GetWordDifficultyFromDiff(const std::string& word) const;  ///< 0 to 10; -1 when it is not listed
  float EstimateWordDifficultyByLengthAndCommonContainment(const std::string& word) const;

  static std::map<int, std::vector<std::string>> LoadListIntoDictionaryBySize(
      const std::vector<std::string>& list);

 private:
  std::set<std::string> LoadFileIntoList(const std::string& fileName) const;

  std::set<std::string> m_swearList, m_commonList;
  OrderedMap<std::string, float> m_difficultyDict;
};
