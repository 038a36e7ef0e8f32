/*
 * Keeps the state of one plate: its letter tiles, its words split into unused and used, the
 * letters strung together and the hint. PopulatePlate starts it afresh from a config, SpellLetter
 * and UnspellLetter change the string of letters and rebuild the spelled word from it, and
 * MarkWordAsUsed moves a found word from one list to the other. The maximum length has to be set
 * before letters are spelled, since at 0 each one is refused.
 */
#include "plate/plate/BasePlateEntry.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "foundation/util/Lists.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/AlphaWordManager.h"

// --- the plate

void BasePlateEntry::PopulatePlate(std::shared_ptr<AlphaPlateConfig> plateConfig) {
  // The config comes by value, so it survives this reset even when it is the one the plate already
  // holds.
  ResetPlate();
  m_plateConfig = std::move(plateConfig);
  if (!m_plateConfig) return;

  if (m_plateConfig->letters.empty()) Log::Warning("Issue populating plate: plate config letters are null.");
  if (m_plateConfig->words.empty()) Log::Warning("Issue populating plate: plate config words are null.");

  for (const char letter : m_plateConfig->letters)
    m_letters.push_back(
        std::make_shared<AlphaEntry>(letter, AlphaWordManager::instance().GetLetterPoints(letter)));
  // The plate works on its own copy; words found here do not vanish from the config that the
  // catalogue shares.
  m_unusedWords = m_plateConfig->words;
  ShuffleLetters();
}

static std::string ReadLetters(const AlphaEntries& letters) {
  std::string text;
  for (const auto& letter : letters) text += letter->letter;
  return text;
}

void BasePlateEntry::ShuffleLetters() {
  const std::string before = ReadLetters(m_letters);
  // Letters that are all alike, as in AAA, or none at all, have just one order. Waiting for
  // another would never end, so they are shuffled once.
  const bool canChange = before.find_first_not_of(before.substr(0, 1)) != std::string::npos;
  // Orders are compared as text, not by tile: swapping the two O's of NOON looks the same to the
  // player and is shuffled again.
  do Random::Shuffle(m_letters);
  while (canChange && ReadLetters(m_letters) == before);
}

void BasePlateEntry::ResetPlate() {
  m_letters.clear();
  m_usedWords.clear();
  m_unusedWords.clear();
  m_plateConfig = nullptr;
  ResetSpelled();
  ResetHinted();
}

void BasePlateEntry::Reset() {
  ResetPlate();
  minSpellLength = maxSpellLength = 0;
}

// --- its words

bool BasePlateEntry::IsWordUnused(std::string_view word) const {
  return !word.empty() && Contains(m_unusedWords, word);
}

bool BasePlateEntry::IsWordUsed(std::string_view word) const {
  return !word.empty() && Contains(m_usedWords, word);
}

bool BasePlateEntry::IsWordWithinSpellLength(std::string_view word) const {
  const int length = int(word.size());
  // The first test matters while minSpellLength is 0, as an empty word would otherwise pass.
  return length > 0 && length >= minSpellLength && length <= maxSpellLength;
}

void BasePlateEntry::MarkWordAsUsed(std::string word) {
  if (word.empty()) return;
  if (!IsWordUnused(word)) return Log::Warning("Cannot mark " + word + " as used; it is not an unused word.");

  // Takes out every copy of the word, so one that the config lists twice can still be found only
  // once.
  std::erase(m_unusedWords, word);
  if (!IsWordUsed(word)) m_usedWords.push_back(std::move(word));
}

// --- spelling

bool BasePlateEntry::SpellLetter(const std::shared_ptr<AlphaEntry>& letterToSpell) {
  if (!Contains(m_letters, letterToSpell) || Contains(m_spelledLetters, letterToSpell)) return false;
  if (std::ssize(m_spelledLetters) >= maxSpellLength) return false;

  m_spelledLetters.push_back(letterToSpell);
  RebuildSpelledWord();
  return true;
}

bool BasePlateEntry::UnspellLetter(const std::shared_ptr<AlphaEntry>& letterToUnspell) {
  if (!Contains(m_letters, letterToUnspell)) return false;

  // Entries are compared by pointer, so of two tiles with the same letter the very one that was
  // given is taken out, and the letters after it move up.
  const auto spelled = std::ranges::find(m_spelledLetters, letterToUnspell);
  const bool wasSpelled = spelled != m_spelledLetters.end();
  if (wasSpelled) m_spelledLetters.erase(spelled);
  // Runs even when the letter was not spelled; a word put in by SetSpelledWord then gives way to
  // what the letters say.
  RebuildSpelledWord();
  return wasSpelled;
}

void BasePlateEntry::ResetSpelled() {
  m_spelledLetters.clear();
  m_spelledWord.clear();
}

void BasePlateEntry::RebuildSpelledWord() {
  m_spelledWord.clear();
  for (const auto& entry : m_spelledLetters) m_spelledWord += entry->letter;
}

bool BasePlateEntry::IsSpelledWordMaxed() const {
  return GetSpelledWordLength() >= maxSpellLength;
}

bool BasePlateEntry::IsSpelledWordValid() const {
  return IsWordUnused(m_spelledWord) && IsWordWithinSpellLength(m_spelledWord);
}

int BasePlateEntry::GetSpelledWordPoints() const {
  int points = 0;
  for (const auto& entry : m_spelledLetters) points += entry->points;
  return points;
}

// --- hints

bool BasePlateEntry::TryRevealNextHintedLetter() {
  // The number of letters revealed is also the index of the next one: with T shown of TEA, index 1
  // adds the E. An empty hinted word has nothing to reveal.
  if (m_hintedLetters.size() >= m_hintedWord.size()) return false;
  m_hintedLetters += m_hintedWord[m_hintedLetters.size()];
  return true;
}

void BasePlateEntry::SpellHintedLetters() {
  SpellLetters(m_hintedLetters);
}

void BasePlateEntry::SpellLetters(std::string_view letters) {
  // Each tile is picked at most once, so a double letter needs two tiles. One that is spelled
  // already is picked too, but SpellLetter refuses it: on a plate with a single T that is spelled,
  // TEA adds just E and A.
  AlphaEntries unpicked = m_letters;
  for (const char letter : letters) {
    const auto pick = std::ranges::find(unpicked, letter, &AlphaEntry::letter);
    if (pick == unpicked.end()) continue;
    SpellLetter(*pick);
    unpicked.erase(pick);
  }
}

void BasePlateEntry::ResetHinted() {
  m_hintedLetters.clear();
  m_hintedWord.clear();
}
