/*
 * Deals letter plates for the campaign's rows, and scores and hints words against the current row.
 * TryRerollPlate stores the spell lengths, picks the difficulty range and lets GetRandomPlate draw
 * from the unused plates that have a word of the wanted length. The drawn plate is marked as used,
 * so it does not return until its list runs out or Populate resets them all. The row comes from
 * the conveyor given to Populate; without one, words score only their base points.
 */
#include "modes/campaign/rows/PuzzlePlateEntry.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/core/Random.h"
#include "foundation/text/Numbers.h"
#include "modes/campaign/mechanics/MultiplyTileScorePuzzleSlotMechanic.h"
#include "modes/campaign/rows/PuzzleRow.h"
#include "plate/plate/AlphaPlateManager.h"

void PuzzlePlateEntry::Populate(const IPuzzleConveyor* rowPanel) {
  m_rowPanel = rowPanel;
  Reset();
  bestSpellLength = 0;
  AlphaPlateManager::instance().ResetAllUsedPlates();
}

const PuzzleRow* PuzzlePlateEntry::GetCurrentRow() const {
  return m_rowPanel ? m_rowPanel->currentRow() : nullptr;
}

// --- dealing

bool PuzzlePlateEntry::TryRerollPlate(int newMaxSpellLength, int newBestSpellLength, int plateSize,
                                      float minDiff, float maxDiff) {
  // Both lengths are stored before the draw because NeedsAllWordLengths reads maxSpellLength. They
  // stay changed even when no plate is found.
  maxSpellLength = newMaxSpellLength;
  bestSpellLength = newBestSpellLength;

  // One negative bound is enough to drop both: -1 and 40 use the entry's own range, not a mix of
  // the two.
  const Vector2 range = minDiff >= 0 && maxDiff >= 0 ? Vector2{minDiff, maxDiff} : m_plateDifficultyRange;
  auto plate = GetRandomPlate(plateSize, bestSpellLength, range.x, range.y, NeedsAllWordLengths(plateSize));
  if (!plate) {
    Log::Warning(fmt::format("RerollPlate: unable to get a plate of size {}.", plateSize));
    return false;
  }
  PopulatePlate(std::move(plate));
  return true;
}

/// Many plates of three letters have no word of two. They will do where such a word would hit nothing.
bool PuzzlePlateEntry::NeedsAllWordLengths(int plateSize) const {
  // Only a plate of 3 letters with a maximum word of 3 can be excused from having shorter words.
  // Without a current row it is excused as well, since a short word has nothing to hit.
  if (maxSpellLength != 3 || plateSize != 3) return true;
  return GetCurrentRow() && GetCurrentRow()->CanTriggerAnyMechanic(2);
}

static const AlphaPlates* FindUnusedPlates(const std::string& key) {
  AlphaPlateManager& catalogue = AlphaPlateManager::instance();
  const AlphaPlates* plates = catalogue.GetUnusedPlates(key);
  // An exhausted list is refilled and fetched again, so plates repeat only after the whole list
  // was dealt. Null is left for a key that has no list, or whose list is empty even after the
  // reset.
  if (plates && plates->empty()) {
    catalogue.ResetUsedPlates(key);
    plates = catalogue.GetUnusedPlates(key);
  }
  return plates && !plates->empty() ? plates : nullptr;
}

/// The first and the last index to draw from. Where the range holds too few plates, easier ones are taken.
static std::pair<int, int> FindWindow(const AlphaPlates& plates, int wordLength, float minDifficulty,
                                      float maxDifficulty) {
  constexpr int MINIMUM = PuzzlePlateEntry::MINIMUM_NUMBER_OF_PLATES_TO_PULL_FROM;
  const int end = int(plates.size()) - 1;
  const auto lastUpTo = [&](float difficulty) {
    return AlphaPlateManager::FindMaxDifficultyIndexInList(
        plates, difficulty / PuzzlePlateEntry::DIFFICULTY_MAX, wordLength, 0, end);
  };

  const int first = lastUpTo(minDifficulty), last = lastUpTo(maxDifficulty);
  // Suppose the minimum were 10. With first 30 and last 34, only 5 plates fit, so the window moves
  // to 20 to 29, just below first. With first at 4 it starts at 0 instead. A negative first also
  // leads to the start of the list, and the cap at end keeps a list shorter than the minimum in
  // bounds.
  if (first >= 0 && last - first + 1 >= MINIMUM) return {first, last};
  const int easier = std::max(0, first - MINIMUM);
  return {easier, std::min(end, easier + MINIMUM - 1)};
}

std::shared_ptr<AlphaPlateConfig> PuzzlePlateEntry::GetRandomPlate(int plateSize, int spellLengthRequirement,
                                                                   float minDifficulty, float maxDifficulty,
                                                                   bool requireAllWordLengths) {
  const std::string request =
      fmt::format("Requested unused plate of size {} with a {}-letter word in difficulty range ({}-{})",
                  plateSize, spellLengthRequirement, PlainText(minDifficulty), PlainText(maxDifficulty));
  const bool anyOfThreeWillDo = plateSize == 3 && spellLengthRequirement == 3 && !requireAllWordLengths;
  const AlphaPlates* plates = FindUnusedPlates(
      anyOfThreeWillDo ? AlphaPlateManager::THREE_LETTER_WITHOUT_TWO_LETTER_KEY
                       : AlphaPlateManager::GetSizeHasLengthKey(plateSize, spellLengthRequirement));
  if (!plates) {
    Log::Error("Error: Unused plate not found. " + request + ", no plates could be found.");
    return nullptr;
  }

  const auto [first, last] = FindWindow(*plates, spellLengthRequirement, minDifficulty, maxDifficulty);
  const auto plate = plates->at(Random::Range(first, last + 1));
  Log::Info(
      fmt::format("{}, getting plate between index {} and {} ({} possible plates)  :  selected plate with a "
                  "d_min_bysize[{}] of {}",
                  request, first, last, last - first + 1, spellLengthRequirement,
                  PlainText(plate->GetMinDifficulty(spellLengthRequirement))));
  // This comes after the draw and the log, because `plates` points to the list of unused plates,
  // which marking one as used may change.
  AlphaPlateManager::instance().UsePlate(plate);
  return plate;
}

// --- points and hints

int PuzzlePlateEntry::GetSpelledWordPoints() const {
  const PuzzleRow* row = GetCurrentRow();
  // The row adds what its slots give up to the length of the word, on top of the base points for
  // the letters.
  return BasePlateEntry::GetSpelledWordPoints() +
         (row ? row->AccumulateScoreToSlot(GetSpelledWordLength()) : 0);
}

bool PuzzlePlateEntry::HasSpelledWordBonusMultiplier() const {
  const PuzzleRow* row = GetCurrentRow();
  return row && !spelledWord().empty() &&
         row->CanTriggerMechanic<MultiplyTileScorePuzzleSlotMechanic>(GetSpelledWordLength());
}

bool PuzzlePlateEntry::TryGenerateHint() {
  // The word is chosen once and kept while it is set, so repeated hints reveal further letters of
  // the same word. bestSpellLength sets the length asked for.
  if (m_hintedWord.empty() && plateConfig()) m_hintedWord = plateConfig()->GetEasiestWord(bestSpellLength);
  return TryRevealNextHintedLetter();
}
