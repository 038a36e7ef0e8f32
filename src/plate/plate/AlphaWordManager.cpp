/*
 * Fills two tables, one of word difficulties from the numbered word files and one of text colours
 * from the config, and answers lookups from them. ReadConfig empties both and rebuilds the colours
 * at once; ReadFiles then adds the words file by file, giving up the frame when its yielder says
 * so. Lookups leave the tables as they are, and a miss yields a default instead of a failure.
 */
#include "plate/plate/AlphaWordManager.h"

#include "economy/conditions/RegisterFeature.h"
#include "foundation/performance/TargetFrameRateYielder.h"
#include "plate/plate/CatalogueFiles.h"

REGISTER_TYPE(AlphaWordsConfig)
REGISTER_FEATURE(AlphaWordManager)

static constexpr float HARDEST = 1;

void AlphaWordManager::ReadConfig() {
  // LoadWordFile never overwrites a word, so difficulties from an earlier load would outlive a new
  // one without this.
  m_wordDifficulties.clear();
  m_textColorsForPoints.clear();
  ParseTextColors();
}

Routine AlphaWordManager::ReadFiles() {
  TargetFrameRateYielder yielder;
  // The first number without a file ends the series: with files 1, 2 and 4, the fourth is never
  // read.
  for (int number = 1; LoadWordFile(number); ++number)
    if (yielder.Check()) co_await NextFrame();
}

bool AlphaWordManager::LoadWordFile(int number) {
  const auto file = WordFile::Load(number);
  if (!file) return false;
  // A word that is listed twice keeps the difficulty it was given first, in the order of the
  // files.
  for (const auto& [word, difficulty] : file->difficulties) m_wordDifficulties.try_emplace(word, difficulty);
  return true;
}

void AlphaWordManager::ParseTextColors() {
  for (const auto& [threshold, text] : m_config->textColorsForPoints) {
    const auto color = ParseColor(text);
    // Fully transparent black counts as a failed parse as well, so that threshold gets no colour
    // and the one below it stays in force.
    if (color && *color != Color{0, 0, 0, 0})
      m_textColorsForPoints[threshold] = *color;
    else
      Log::Warning("Unable to parse color for plate score " + std::to_string(threshold) + ".", this);
  }
}

float AlphaWordManager::GetWordDifficulty(const std::string& word) const {
  if (word.empty()) Log::Warning("Cannot get word difficulty; word is null or empty.", this);
  const auto found = m_wordDifficulties.find(word);
  return found == m_wordDifficulties.end() ? HARDEST : found->second;
}

bool AlphaWordManager::HasWordDifficulty(const std::string& word) const {
  if (word.empty()) Log::Warning("Cannot check has word difficulty; word is null or empty.", this);
  return m_wordDifficulties.contains(word);
}

int AlphaWordManager::GetLetterPoints(char letter) const {
  // Without a config every letter, and so every word, is worth 0.
  if (!m_config) return 0;
  const auto found = m_config->letterPoints.find(letter);
  return found == m_config->letterPoints.end() ? 0 : found->second;
}

int AlphaWordManager::GetWordPoints(std::string_view word) const {
  if (word.empty()) Log::Warning("Cannot get word points; word is null or empty.", this);
  int points = 0;
  for (const char letter : word) points += GetLetterPoints(letter);
  return points;
}

Color AlphaWordManager::GetPointsTextColor(int points) const {
  // The map runs in ascending order, so the last threshold that fits is the highest one reached.
  // With thresholds 0, 5 and 10, a score of 7 takes the colour of 5.
  Color chosen;
  for (const auto& [threshold, color] : m_textColorsForPoints)
    if (threshold >= 0 && threshold <= points) chosen = color;
  return chosen;
}
