#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

/// One plate of the catalogue: its letters, and every word that they spell. Lists of words keep the order of
/// the plate's file; where there are no such words, they are empty.
///
///   auto plate = std::make_shared<AlphaPlateConfig>("TEA", AlphaPlateConfig::Words{"AT", "EAT", "TEA"});
class AlphaPlateConfig {
 public:
  using Words = std::vector<std::string>;

  const std::string letters;
  const Words words;

  AlphaPlateConfig(std::string letters, Words words);

  /// Takes stock of its lengths and their lowest difficulties, once the word catalogue has loaded.
  void Initialize();
  const std::vector<int>& GetLengthsOfWords() const { return m_lengthsOfWords; }  ///< as they first occur
  /// The largest float for a length that it lacks, so that it sorts behind all plates that have one.
  float GetMinDifficulty(int wordLength) const;

  int GetLetterCount() const { return int(letters.size()); }
  int GetWordCount() const { return int(words.size()); }
  int GetWordCountWithLength(int wordLength) const;
  int GetWordCountWithMinLength(int minWordLength) const;
  const Words& GetWordsWithLength(int wordLength) const;
  const Words& GetWordsWithMinLength(int minWordLength) const;
  std::string GetEasiestWord(int wordLength) const;                  ///< the first among equals; may be empty
  float GetAverageDifficultyWithMinLength(int minWordLength) const;  ///< 1 without such words

 private:
  std::vector<int> m_lengthsOfWords;
  std::vector<float> m_minDifficultyByLength;
  // Worked out on demand: a run of the game looks into few of the thousands of plates.
  mutable std::map<int, Words> m_wordsByLength, m_wordsByMinLength;
  mutable std::map<int, float> m_averageDifficultyByMinLength;
};

using AlphaPlates = std::vector<std::shared_ptr<AlphaPlateConfig>>;
