/*
 * Chooses the next word for a simulated player who knows only part of the dictionary. Both ways of
 * playing start from KnownWordsLeft: crosswords narrow it down to what fits an open place, and
 * plates without a grid take the shortest word or the one with the most points. Words worked out
 * from hints and words already tried are remembered until ForgetLevel, which has to come between
 * levels. Chance comes from the seeded dice, except for which words go unseen on a plate.
 */
#include "game/Mind.h"

#include <algorithm>

#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "foundation/util/Lists.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/AlphaWordManager.h"

namespace {

constexpr float SLIP_CHANCE = 0.08f;  // of each swipe in a crossword
constexpr size_t PLACES_IN_VIEW = 3;

/// That a familiar word is seen in the letters without a grid to help, by its length.
constexpr float SEEING_CHANCE[] = {0, 0, 1, 0.9f, 0.7f, 0.5f, 0.3f, 0.2f};
// Indexed by word length like the table above, so both must reach as far as the longest word on a
// plate.
constexpr float USUAL_SECONDS[] = {0, 0, 2, 2.5f, 4.5f, 7.5f, 11, 15};

}  // namespace

// The small margin keeps a word of exactly the hardest known difficulty familiar despite rounding.
bool Mind::IsFamiliar(const std::string& word) {
  return AlphaWordManager::instance().GetWordDifficulty(word) < HARDEST_KNOWN + 0.01f;
}

bool Mind::Knows(const std::string& word) const {
  return m_workedOut.contains(word) || IsFamiliar(word);
}

Mind::Words Mind::KnownWordsLeft(const BasePlateEntry& plate) const {
  Words words = plate.unusedWords();
  std::erase_if(words,
                [&](const auto& word) { return !plate.IsWordWithinSpellLength(word) || !Knows(word); });
  return words;
}

void Mind::ForgetLevel() {
  m_workedOut.clear();
  m_tried.clear();
}

// --- crosswords

std::string Mind::GuessCrossword(const BaseCrossLevelScreen& screen, bool withCare) {
  const CrosswordPlay& play = screen.play();
  std::vector<Words> choices;
  for (const auto& place : play.grid().GetAllCrossWords()) {
    if (play.IsFound(*place) || !play.CanSpell(*place)) continue;
    if (Words words = WordsThatFit(screen, *place); !words.empty()) choices.push_back(std::move(words));
  }
  if (choices.empty()) return "";

  // The shuffle decides which places are in view, and which of several equally narrow ones wins,
  // as min_element takes the first.
  std::ranges::shuffle(choices, m_dice);
  if (!withCare && choices.size() > PLACES_IN_VIEW) choices.resize(PLACES_IN_VIEW);
  const std::string word = Pick(*std::ranges::min_element(choices, {}, &Words::size));
  // A slip is not remembered as tried, so the word that was meant can come up again.
  if (Draw() < SLIP_CHANCE) return Misspell(word, screen.plateEntry());
  m_tried.insert(word);
  return word;
}

Mind::Words Mind::WordsThatFit(const BaseCrossLevelScreen& screen, const CrossWord& place) const {
  const CrosswordPlay& play = screen.play();
  const auto cells = screen.slotPanel->GetCells(place);
  // The lengths must agree too: C, blank, T takes CAT and CUT, but not COAT.
  const auto fits = [&](const std::string& word) {
    return std::ranges::equal(word, cells, [](char letter, const auto& cell) {
      return cell->IsBlank() || cell->letter() == letter;
    });
  };
  // A word of the grid stays in play until it is found, even if tried before; one that is not on
  // the grid is tried only once.
  const auto isOfNoUse = [&](const std::string& word) {
    const auto onGrid = play.grid().GetWord(word);
    return onGrid ? play.IsFound(*onGrid) || !play.CanSpell(*onGrid) : m_tried.contains(word);
  };

  Words words = KnownWordsLeft(screen.plateEntry());
  std::erase_if(words, [&](const auto& word) { return !fits(word) || isOfNoUse(word); });
  return words;
}

// Steps through the arrangements of the letters until one is not a word of the plate: CAT becomes
// CTA. If all of them are words, it comes round to the word that was meant and returns that.
std::string Mind::Misspell(std::string word, const BasePlateEntry& plate) {
  const std::string meant = word;
  do std::ranges::next_permutation(word);
  while (word != meant && Contains(plate.plateConfig()->words, word));
  return word;
}

// --- plates without a grid

std::string Mind::ThinkOfAnyWord(const BasePlateEntry& plate) {
  const Words words = KnownWordsLeft(plate);
  return words.empty() ? "" : std::ranges::min(words, {}, &std::string::size);
}

std::string Mind::ThinkOfGoodWord(const BasePlateEntry& plate) {
  Words words = KnownWordsLeft(plate);
  // The same words stay unseen from move to move.
  std::erase_if(words, [&](const std::string& word) {
    // A hash instead of the dice gives the same answer on each move. For five letters the chance
    // is 0.5, so a luck of 0 to 49 is seen and 50 to 99 is not.
    const size_t luck = std::hash<std::string>()(plate.plateConfig()->letters + word) % 100;
    return float(luck) >= 100 * SEEING_CHANCE[word.size()];
  });
  if (words.empty()) return ThinkOfAnyWord(plate);
  return std::ranges::max(words, {},
                          [](const auto& word) { return AlphaWordManager::instance().GetWordPoints(word); });
}

// Half to one and a half times the usual: five letters take 3.75 to 11.25 seconds, and twice that
// for the last word.
float Mind::SecondsToFind(const std::string& word, bool isLastOne) {
  return USUAL_SECONDS[word.size()] * (0.5f + Draw()) * (isLastOne ? 2 : 1);
}
