/*
 * Implements the hint for all words by delegating to the grid or to the target words, with a check
 * that more than one reveal is possible.
 */
#include "plate/mechanics/HintAllWordsScreenMechanic.h"

#include "engine/core/Describe.h"
#include "plate/mechanics/IBlitzHintTarget.h"
#include "plate/mechanics/ICrossHintTarget.h"

REGISTER_TYPE(HintAllWordsScreenMechanic)

bool HintAllWordsScreenMechanic::CanUseCrossHint(const ICrossHintTarget& grid) const {
  // Two cells pass, one does not. The same mechanic is passed when revealing, so the grid counts
  // and reveals the same cells.
  return grid.CountCellsToHint(*this) > 1;
}

bool HintAllWordsScreenMechanic::TryUseCrossHint(ICrossHintTarget& grid) {
  return grid.TryHintCandidateCells(*this, GetPFXTemplateName());
}

bool HintAllWordsScreenMechanic::CanUseBlitzHint(ILevelScreen&, const IBlitzHintTarget& words) const {
  return !words.IsResolvingWordSpelled() && words.CountUnusedWords() > 1;
}

bool HintAllWordsScreenMechanic::TryUseBlitzHint(ILevelScreen&, IBlitzHintTarget& words) {
  return words.TryHintAllWords();
}
