/*
 * Answers questions about the words of one plate: how many there are of a length, which they are
 * and how difficult. Initialize has to run before the lengths and lowest difficulties are known,
 * and it reads difficulties from AlphaWordManager. Word lists and averages are worked out at the
 * first request and then cached; an average keeps the difficulties that held at that moment.
 */
#include "plate/plate/AlphaPlateConfig.h"

#include <algorithm>
#include <limits>

#include "engine/core/Log.h"
#include "plate/plate/AlphaWordManager.h"

namespace {

constexpr float NO_DIFFICULTY = std::numeric_limits<float>::max();

auto HasLength(int length) {
  return [length](const std::string& word) { return std::ssize(word) == length; };
}

auto HasMinLength(int length) {
  // std::ssize is signed, so a minimum of -1 lets all words through; compared with size() it would
  // become a huge number and let none through.
  return [length](const std::string& word) { return std::ssize(word) >= length; };
}

}  // namespace

AlphaPlateConfig::AlphaPlateConfig(std::string letters, Words words)
    : letters(std::move(letters)), words(std::move(words)) {}

void AlphaPlateConfig::Initialize() {
  m_lengthsOfWords.clear();
  // The + 1 gives WORD_LENGTH_MAX itself a slot, as index 0 stands for length 0. Longer words make
  // the table grow below.
  m_minDifficultyByLength.assign(AlphaWordManager::WORD_LENGTH_MAX + 1, NO_DIFFICULTY);
  if (words.empty()) return Log::Warning(letters + " plate does not have any words.");

  m_lengthsOfWords.reserve(AlphaWordManager::WORD_LENGTH_MAX);
  const auto& catalogue = AlphaWordManager::instance();
  for (const std::string& word : words) {
    if (word.size() >= m_minDifficultyByLength.size())
      m_minDifficultyByLength.resize(word.size() + 1, NO_DIFFICULTY);
    float& lowest = m_minDifficultyByLength[word.size()];
    // Still at NO_DIFFICULTY, the length is new. This has to be asked before the minimum is
    // stored, so that a length is listed once: AT, EAT and TEA give 2 and 3.
    if (lowest == NO_DIFFICULTY) m_lengthsOfWords.push_back(int(word.size()));
    lowest = std::min(lowest, catalogue.GetWordDifficulty(word));
  }
}

float AlphaPlateConfig::GetMinDifficulty(int wordLength) const {
  // Before Initialize the table is empty, so every length ends here.
  if (wordLength < 0 || wordLength >= std::ssize(m_minDifficultyByLength)) return NO_DIFFICULTY;
  return m_minDifficultyByLength[wordLength];
}

int AlphaPlateConfig::GetWordCountWithLength(int wordLength) const {
  return int(std::ranges::count_if(words, HasLength(wordLength)));
}

int AlphaPlateConfig::GetWordCountWithMinLength(int minWordLength) const {
  return int(std::ranges::count_if(words, HasMinLength(minWordLength)));
}

const AlphaPlateConfig::Words& AlphaPlateConfig::GetWordsWithLength(int wordLength) const {
  // An empty list is cached too, so a length without words is searched for only once. std::map
  // keeps its elements in place when others are added, so references handed out earlier stay
  // valid.
  const auto [cached, isNew] = m_wordsByLength.try_emplace(wordLength);
  if (isNew) std::ranges::copy_if(words, std::back_inserter(cached->second), HasLength(wordLength));
  return cached->second;
}

const AlphaPlateConfig::Words& AlphaPlateConfig::GetWordsWithMinLength(int minWordLength) const {
  const auto [cached, isNew] = m_wordsByMinLength.try_emplace(minWordLength);
  if (isNew) std::ranges::copy_if(words, std::back_inserter(cached->second), HasMinLength(minWordLength));
  return cached->second;
}

std::string AlphaPlateConfig::GetEasiestWord(int wordLength) const {
  const Words& candidates = GetWordsWithLength(wordLength);
  const auto easiest = std::ranges::min_element(candidates, {}, [](const std::string& word) {
    return AlphaWordManager::instance().GetWordDifficulty(word);
  });
  // Without candidates min_element gives end(), which must not be dereferenced.
  const std::string word = easiest == candidates.end() ? "" : *easiest;
  Log::Info("GetEasiestWord " + word);
  return word;
}

float AlphaPlateConfig::GetAverageDifficultyWithMinLength(int minWordLength) const {
  // A new entry starts at 1, the answer when no word is long enough. For a cached one count is set
  // to 0, so both cases leave by the same return.
  const auto [cached, isNew] = m_averageDifficultyByMinLength.try_emplace(minWordLength, 1.f);
  const int count = isNew ? GetWordCountWithMinLength(minWordLength) : 0;
  if (count == 0) return cached->second;

  const auto& catalogue = AlphaWordManager::instance();
  double sum = 0;  // in floats, words of one difficulty could average just above it and miss a limit
  for (const std::string& word : words)
    if (std::ssize(word) >= minWordLength) sum += catalogue.GetWordDifficulty(word);
  // count is above 0 here. Difficulties of 1, 2 and 6 give 9 / 3 = 3, which replaces the 1 in the
  // cache.
  return cached->second = float(sum / count);
}
