#pragma once

#include <map>
#include <string>
#include <unordered_set>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/scene/Component.h"
#include "tools/generator/ToolWordDifficultyEntry.h"
#include "tools/generator/ToolWordEntry.h"

class PlateGeneratorTool;

/// Loads the master list with its difficulties and writes the word files; also makes the difficulty lists.
/// Its routines are steps for PlateGeneratorTool::Perform.
class ToolWordPanel : public Component {
 public:
  static constexpr const char* GOOGLE_FREQUENCY_LIST = "google-books-common-words.txt";
  static constexpr const char* GOOGLE_DIFFICULTY_LIST = "difficulty_google.txt";
  static constexpr const char* COCA_FREQUENCY_LIST = "b1290-coca.txt";
  static constexpr const char* COCA_DIFFICULTY_LIST = "difficulty_coca.txt";
  static constexpr const char* MASTER_DIFFICULTY_LIST = "difficulty_master.txt";
  static constexpr const char* SCOWL_DIFFICULTY_LIST =
      "difficulty_scowl.txt";  ///< the one that grades the words
  static constexpr size_t ENTRY_LIMIT_PER_FILE = 5000;

  // --- the words, in the order of the master list
  Routine Initialize();
  const ToolWordEntries& GetAllWords() const { return m_allWords; }
  ToolWordEntries GetWordListBySize(int size) const;
  /// Throws when there are none: saving nothing would wipe the game's files.
  void RequireWords() const;
  /// Leaves out those of the highest difficulty, which is what the game assumes of a word that it can't find.
  Routine SaveAllWords(bool useEntryLimit);
  /// As a header, for a program that has no word files. The game reads the files.
  Routine SaveAllWordsToClass();
  void ShowWordsInfo();

  // --- difficulty lists; a new one takes effect with the next Initialize
  Routine GenerateWordDifficulty(std::string inputFrequencyFile, std::string outputDifficultyFile,
                                 ToolWordDifficultyEntry::Curve curve);
  Routine GenerateScowlWordDifficulty();
  /// Each word keeps the lowest difficulty that any of the lists gives it.
  Routine ConsolidateAllWordDifficulties(std::vector<std::string> inputDifficultyFiles,
                                         std::string outputDifficultyFile);

  // --- the buttons
  void ShowWordsInfoClicked() { ShowWordsInfo(); }
  void OnSaveAllWordsClicked();
  void OnGenerateGoogleWordDifficultyClicked();
  void OnGenerateCocaWordDifficultyClicked();
  void OnGenerateScowlWordDifficultyClicked();
  void OnConsolidateAllWordDifficultiesClicked();

  BOOST_DESCRIBE_CLASS(ToolWordPanel, (Component),
                       (ShowWordsInfoClicked, OnSaveAllWordsClicked, OnGenerateGoogleWordDifficultyClicked,
                        OnGenerateCocaWordDifficultyClicked, OnGenerateScowlWordDifficultyClicked,
                        OnConsolidateAllWordDifficultiesClicked),
                       (), ())

 private:
  PlateGeneratorTool& GetTool() const;
  void ReportLoading(const std::string& text) const;
  void AddToBlacklist(const std::string& fileName, const std::string& what);
  /// With `respectWordSizeBounds` only those of a length that can be played.
  std::vector<std::string> LoadWordsIntoList(const std::string& fileName, bool filterBlacklist,
                                             bool respectWordSizeBounds = true) const;
  std::unordered_set<std::string> LoadWordsIntoHashSet(const std::string& fileName, bool filterBlacklist,
                                                       bool respectWordSizeBounds = true) const;
  void CreateWordEntries(const std::vector<std::string>& words,
                         const OrderedMap<std::string, float>& difficulties);
  std::string GetLengthComments() const;
  Routine SavedSkippedWords(ToolWordEntries skippedWords);
  Routine SaveDifficulties(std::vector<ToolWordDifficultyEntry> entries, std::string fileName);
  Routine SaveScowlDifficulties(std::map<std::string, float> difficulties);

  std::unordered_set<std::string> m_blacklist;
  ToolWordEntries m_allWords;
  OrderedMap<int, ToolWordEntries> m_wordsListBySize;
};
