/*
 * Deals the plates of a run and keeps track of the letters that hints have given away. The level
 * index sets the bounds on word length, word count and difficulty, and a deal filters the
 * manager's unused plates by them. The chosen plate is marked as used, the hint flags of the old
 * one are dropped and the new words are trimmed to the level's lengths. Hints then only set flags
 * for each word, and accepting a word removes its flags.
 */
#include "modes/blitz/BlitzPlateEntry.h"

#include <algorithm>

#include "foundation/util/Lists.h"
#include "modes/blitz/BlitzConfig.h"
#include "plate/plate/AlphaPlateManager.h"

void BlitzPlateEntry::Populate(std::shared_ptr<BlitzConfig> levelConfig, int index) {
  Reset();
  m_levelConfig = std::move(levelConfig);
  if (!m_levelConfig) return Log::Warning("Cannot populate; levelConfig is null.");

  // This comes before the deal, because the plates are filtered with the minSpellLength that it
  // sets.
  SetIndex(index);
  if (!TryRerollPlate()) Log::Error("Cannot populate; failed to find plate.");
}

void BlitzPlateEntry::SetIndex(int value) {
  m_index = value;
  // Without a config the index is still kept, but the length bounds stay as they were.
  if (!m_levelConfig) return;
  minSpellLength = m_levelConfig->GetMinWordLength(value);
  maxSpellLength = m_levelConfig->GetPlateSize(value);
}

std::vector<std::shared_ptr<IScreenMechanic>> BlitzPlateEntry::GetScreenMechanics() const {
  return m_levelConfig ? m_levelConfig->GetScreenMechanics(m_index) : BlitzConfig::ScreenMechanics();
}

// --- dealing

std::string BlitzPlateEntry::GetPlateKey() const {
  return m_levelConfig ? AlphaPlateManager::GetSizeKey(m_levelConfig->GetPlateSize(m_index)) : "";
}

AlphaPlates BlitzPlateEntry::GetEligiblePlates() const {
  if (!m_levelConfig) {
    Log::Warning("Cannot get eligible plates; levelConfig is null.");
    return {};
  }
  const AlphaPlates* candidates = AlphaPlateManager::instance().GetUnusedPlates(GetPlateKey());
  if (!candidates) return {};

  // A plate without a target could never be finished.
  const int fewest = std::max(1, m_levelConfig->GetMinWordCount(m_index)),
            most = m_levelConfig->GetMaxWordCount(m_index);
  const float easiest = m_levelConfig->GetMinAverageWordDifficulty(m_index);
  const float hardest = m_levelConfig->GetMaxAverageWordDifficulty(m_index);

  AlphaPlates eligible;
  for (const auto& plate : *candidates) {
    // Only words of at least minSpellLength count, both for the number and for the average
    // difficulty. Bounds are inclusive: with 3 to 8 words allowed, a plate with 2 is skipped and
    // one with 8 stays.
    const int count = plate->GetWordCountWithMinLength(minSpellLength);
    if (count < fewest || count > most) continue;
    const float difficulty = plate->GetAverageDifficultyWithMinLength(minSpellLength);
    if (easiest <= difficulty && difficulty <= hardest) eligible.push_back(plate);
  }
  return eligible;
}

std::shared_ptr<AlphaPlateConfig> BlitzPlateEntry::GetRandomPlate() const {
  if (!m_levelConfig) return nullptr;
  // The filter goes in as a function, so the eligible plates are worked out from the unused ones
  // at the time PickPlate calls it.
  return AlphaPlateManager::instance().PickPlate(GetPlateKey(), [this] { return GetEligiblePlates(); });
}

/// Of the level's size, whatever its other bounds.
std::shared_ptr<AlphaPlateConfig> BlitzPlateEntry::GetEasiestPlate() const {
  const AlphaPlates* all = AlphaPlateManager::instance().GetPlates(GetPlateKey());
  if (!all) return nullptr;

  // This is a copy, since the erasing must not touch the manager's list. The current plate goes,
  // so that a reroll brings a change, and so do plates without a long enough word.
  AlphaPlates candidates = *all;
  std::erase_if(candidates, [&](const auto& plate) {
    return plate == plateConfig() || plate->GetWordCountWithMinLength(minSpellLength) == 0;
  });
  // std::ranges::min must not be called on an empty range.
  if (candidates.empty()) return nullptr;
  return std::ranges::min(candidates, {}, [&](const auto& plate) {
    return plate->GetAverageDifficultyWithMinLength(minSpellLength);
  });
}

// Nothing is changed until a plate has been found, so a failed reroll leaves the words and hints
// as they were.
bool BlitzPlateEntry::TryRerollPlate() {
  auto plate = GetRandomPlate();
  if (!plate && plateConfig()) plate = GetEasiestPlate();  // a run that is under way must not be left waiting
  if (!plate) {
    Log::Warning("Cannot reroll plate; failed to find new plate.");
    return false;
  }

  // This has to come before PopulatePlate, which is given the pointer by move.
  AlphaPlateManager::instance().UsePlate(GetPlateKey(), plate);
  PopulatePlate(std::move(plate));
  m_hintedLettersByWord.clear();
  // Every unused word is a target, so words outside the level's lengths would keep the plate from
  // being finished.
  std::erase_if(m_unusedWords, [&](const std::string& word) { return !IsWordWithinSpellLength(word); });
  return true;
}

// --- hints

bool BlitzPlateEntry::TryGenerateHint() {
  // The word is chosen once and then kept, so calls in a row go on with it: for "PLANT" the first
  // shows P and the second L. Among equally long words the first one wins.
  if (m_hintedWord.empty() && !m_unusedWords.empty())
    m_hintedWord = *std::ranges::max_element(m_unusedWords, {}, &std::string::size);

  if (TryHintNextLetter(m_hintedWord)) return true;
  Log::Warning("TryGenerateHint cannot generate hints.");
  return false;
}

bool BlitzPlateEntry::TryGenerateHints() {
  bool revealed = false;
  // The |= calls the function for each word, even after one has succeeded; a short-circuiting ||
  // would stop at the first.
  for (const std::string& word : m_unusedWords) revealed |= TryHintNextLetter(word);
  if (!revealed) Log::Warning("TryGenerateHints cannot generate hints.");
  return revealed;
}

// Letters that are already shown are refused by TryHintLetter, so the first success is the
// leftmost hidden one.
bool BlitzPlateEntry::TryHintNextLetter(const std::string& word) {
  for (int position = 0; position < std::ssize(word); ++position)
    if (TryHintLetter(word, position)) return true;
  return false;
}

bool BlitzPlateEntry::TryHintLetter(const std::string& word, int position) {
  if (!IsWordUnused(word) || position < 0 || position >= std::ssize(word)) return false;

  HintedLetters& hinted = m_hintedLettersByWord[word];
  // An entry of full length keeps its flags, and a shorter one is filled up with false.
  hinted.resize(word.size());
  if (hinted[position]) return false;
  hinted[position] = true;
  return true;
}

// A word without an entry has had no hint yet and so is not fully hinted.
bool BlitzPlateEntry::IsWordFullyHinted(const std::string& word) const {
  const auto hinted = m_hintedLettersByWord.find(word);
  return hinted != m_hintedLettersByWord.end() && !Contains(hinted->second, false);
}

void BlitzPlateEntry::AcceptWord(const std::string& word) {
  MarkWordAsUsed(word);
  m_hintedLettersByWord.erase(word);
  // If the found word stayed chosen, TryGenerateHint would keep failing on it, as it is no longer
  // unused.
  if (word == m_hintedWord) ResetHinted();
}
