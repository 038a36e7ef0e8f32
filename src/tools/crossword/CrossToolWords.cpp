/*
 * Holds the word lists of the crossword tool and answers how hard a word is, from 0 upwards. A
 * listed grade is used where there is one; otherwise the word's length and its presence among the
 * common words give an estimate. The swear words filter the lists loaded after them.
 */
#include "tools/crossword/CrossToolWords.h"

#include "tools/generator/ToolFiles.h"
#include "tools/generator/ToolWordEntry.h"

std::set<std::string> CrossToolWords::LoadFileIntoList(const std::string& fileName) const {
  std::set<std::string> words;
  for (const std::string& line : ToolFiles::ReadLines(fileName))
    if (ToolFiles::HasWordLength(line) && !m_swearList.contains(line)) words.insert(line);
  return words;
}

size_t CrossToolWords::LoadSwearWords() {
  // Cleared before reading, because the loader leaves out words in this list: on a second load the
  // old entries would filter out their own file.
  m_swearList.clear();
  m_swearList = LoadFileIntoList("words_swear_jar.txt");
  return m_swearList.size();
}

size_t CrossToolWords::LoadMasterWords() const {
  // Only the count is used; the words themselves are not kept.
  return LoadFileIntoList("words_master.txt").size();
}

size_t CrossToolWords::LoadCommonWords() {
  m_commonList = LoadFileIntoList("words_common.txt");
  return m_commonList.size();
}

size_t CrossToolWords::LoadWordDifficulty() {
  m_difficultyDict = ToolFiles::LoadWordDifficultyIntoDictionary("difficulty_9k.txt");
  return m_difficultyDict.size();
}

void CrossToolWords::UseGrades(const OrderedMap<std::string, float>& grades) {
  // Scaled up because GetWordDiff() divides by the same maximum: a grade of 0.5 comes back as 0.5.
  for (const auto& [word, grade] : grades) m_difficultyDict[word] = grade * ToolWordEntry::DIFFICULTY_MAX;
}

float CrossToolWords::GetWordDiff(const std::string& word) const {
  const float listed = GetWordDifficultyFromDiff(word);
  return listed >= 0 ? listed / ToolWordEntry::DIFFICULTY_MAX
                     : EstimateWordDifficultyByLengthAndCommonContainment(word);
}

float CrossToolWords::GetWordDifficultyFromDiff(const std::string& word) const {
  // -1 stands for a word that is not listed, so a listed 0 still counts as a grade.
  return m_difficultyDict.contains(word) ? m_difficultyDict.at(word) : -1;
}

float CrossToolWords::EstimateWordDifficultyByLengthAndCommonContainment(const std::string& word) const {
  return ToolWordEntry::EstimateDifficulty(word.size(), m_commonList.contains(word));
}

std::map<int, std::vector<std::string>> CrossToolWords::LoadListIntoDictionaryBySize(
    const std::vector<std::string>& list) {
  std::map<int, std::vector<std::string>> wordsBySize;
  for (const std::string& word : list) wordsBySize[int(word.size())].push_back(word);
  return wordsBySize;
}
