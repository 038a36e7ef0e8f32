/*
 * Prepares the plate of a daily level and gives out its hints. A saved plate is taken as it is;
 * without one, a random plate is drawn from the unused ones that offer enough words. Drawing
 * depends on the level config, so Populate stores that first. Hints work on one chosen word at a
 * time and reveal its letters in turn.
 */
#include "modes/daily/level/DailyChallengePlateEntry.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "modes/daily/DailyChallengeManager.h"
#include "modes/daily/calendar/DailyChallengesConfig.h"
#include "plate/plate/AlphaPlateManager.h"
#include "plate/plate/AlphaWordManager.h"

// --- the plate

void DailyChallengePlateEntry::Populate(std::shared_ptr<DailyChallengeLevelConfig> levelConfig,
                                        std::shared_ptr<AlphaPlateConfig> plateConfig) {
  Reset();
  m_levelConfig = std::move(levelConfig);
  if (!m_levelConfig) return Log::Warning("Cannot populate; levelConfig is null.");

  minSpellLength = m_levelConfig->minWordLength;
  maxSpellLength = m_levelConfig->plateSize;
  if (plateConfig) return PopulatePlate(std::move(plateConfig));
  if (!TryRerollPlate()) Log::Error("Cannot populate; failed to find plate.");
}

bool DailyChallengePlateEntry::TryRerollPlate() {
  const auto plate = GetRandomPlate();
  if (!plate) {
    Log::Warning("Cannot reroll plate; failed to find new plate.");
    return false;
  }
  // Reached only once a plate is found, so a failed reroll leaves the present plate in place.
  AlphaPlateManager::instance().UsePlate(GetPlateKey(), plate);
  PopulatePlate(plate);
  return true;
}

std::string DailyChallengePlateEntry::GetPlateKey() const {
  return AlphaPlateManager::GetSizeKey(m_levelConfig->plateSize);
}

AlphaPlates DailyChallengePlateEntry::GetEligiblePlates() const {
  if (!m_levelConfig) {
    Log::Warning("Cannot get eligible plates; levelConfig is null.");
    return {};
  }
  const AlphaPlates* unused = AlphaPlateManager::instance().GetUnusedPlates(GetPlateKey());
  if (!unused) return {};

  // With 10 moves and a multiplier of 3, a plate must offer 30 words of the minimum length or
  // more.
  const int wordsNeeded =
      m_levelConfig->moves * DailyChallengeManager::instance().GetMiniumWordCountMultiplier();
  AlphaPlates eligible;
  std::ranges::copy_if(*unused, std::back_inserter(eligible), [&](const auto& plate) {
    return plate->GetWordCountWithMinLength(m_levelConfig->minWordLength) >= wordsNeeded;
  });
  return eligible;
}

std::shared_ptr<AlphaPlateConfig> DailyChallengePlateEntry::GetRandomPlate() const {
  if (!m_levelConfig) return nullptr;
  return AlphaPlateManager::instance().PickPlate(GetPlateKey(), [this] { return GetEligiblePlates(); });
}

// --- hints

bool DailyChallengePlateEntry::CanGenerateHint() {
  if (m_hintedWord.empty()) return !ChooseWordToHint().empty();
  return m_hintedLetters.size() < m_hintedWord.size();
}

bool DailyChallengePlateEntry::TryGenerateHint() {
  // The chosen word is kept, so further hints reveal more of the same word instead of starting
  // another.
  if (m_hintedWord.empty()) m_hintedWord = ChooseWordToHint();
  return TryRevealNextHintedLetter();
}

/// The first among equals, so that a resumed level comes to the same word.
std::string DailyChallengePlateEntry::ChooseWordToHint() const {
  const AlphaWordManager& catalogue = AlphaWordManager::instance();
  // Length decides first, then the negated difficulty: of two words of five letters with
  // difficulties 2 and 4, -2 beats -4 and the easier one wins.
  const auto merit = [&](const std::string& word) {
    return std::pair(word.size(), -catalogue.GetWordDifficulty(word));
  };
  std::string best;
  for (const std::string& word : m_unusedWords)
    if (IsWordWithinSpellLength(word) && (best.empty() || merit(word) > merit(best))) best = word;
  return best;
}

std::string DailyChallengePlateEntry::GetHintedLetters() const {
  // For a word of five letters with "TO" revealed, 5 - 2 adds three marks. The revealed letters
  // must never outnumber the word's, or the unsigned difference wraps round.
  return m_hintedLetters + std::string(m_hintedWord.size() - m_hintedLetters.size(), '?');
}
