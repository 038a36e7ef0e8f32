/*
 * Decides whether a saved crossword level can be resumed and which word a notification may reveal.
 * The checks build on each other: version and layout first, then the plate, then the player's
 * words against that plate, and last whether anything is left to find.
 */
#include "crossword/level/CrossLevelModel.h"

#include <algorithm>

#include "crossword/grid/CrossGrid.h"
#include "crossword/level/CrossLevelConfig.h"
#include "engine/core/Describe.h"
#include "foundation/util/Lists.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/AlphaPlateManager.h"

REGISTER_TYPE(CrossLevelModel)

namespace {

using Words = CrossLevelModel::Words;

// A missing list passes, just as an empty one does.
bool AreAllAmong(const std::shared_ptr<Words>& some, const Words& words) {
  return !some || std::ranges::all_of(*some, [&](const std::string& word) { return Contains(words, word); });
}

bool IsSaneSize(int cells) {
  return cells >= 1 && cells <= CrossLevelConfig::MAX_SIZE;
}

/// A word that is cut off or written over could never be finished.
bool AreWordsIntact(const CrossLevelConfig& level) {
  const CrossGrid grid(level);
  const auto hasHead = [](const auto& entry) { return entry && entry->head; };
  const auto isIntact = [&](const auto& word) { return grid.Read(*word) == word->word; };
  const CrossWords& words = grid.GetAllCrossWords();
  // Five entries with a head but only four words on the grid mean that one was lost.
  return !words.empty() && std::ssize(words) == std::ranges::count_if(level.objectiveWords, hasHead) &&
         std::ranges::all_of(words, isIntact);
}

}  // namespace

bool CrossLevelModel::IsValid() const {
  if (version != MODEL_VERSION || !levelConfig) return false;
  // The size has to pass before AreWordsIntact builds a grid from the level.
  if (!IsSaneSize(levelConfig->width) || !IsSaneSize(levelConfig->height)) return false;
  if (!AreWordsIntact(*levelConfig)) return false;

  const auto plate = AlphaPlateManager::instance().GetPlate(levelConfig->plate);
  return plate && levelConfig->CanBeSpelledFrom(*plate) && AreAllAmong(spelledWords, plate->words) &&
         AreAllAmong(spelledExtraWords, plate->words) && !IsFinished();
}

// Goes by the number of words, not by which they are. Callers must have checked levelConfig.
bool CrossLevelModel::IsFinished() const {
  return spelledWords && spelledWords->size() >= levelConfig->objectiveWords.size();
}

// With CAT and DOG as objective words and CAT spelled, this gives DOG.
std::string CrossLevelModel::GetNotificationHintWord() const {
  if (!levelConfig || IsFinished()) return "";
  for (const auto& entry : levelConfig->objectiveWords)
    if (entry && !entry->word.empty() && !(spelledWords && Contains(*spelledWords, entry->word)))
      return entry->word;
  return "";
}
