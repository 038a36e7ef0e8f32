/*
 * Implements the single hint. A grid picks its own next cell, while a target-word screen uses the
 * default hint and then shows the result.
 */
#include "plate/mechanics/HintScreenMechanic.h"

#include "engine/core/Describe.h"
#include "plate/mechanics/IBlitzHintTarget.h"
#include "plate/mechanics/ICrossHintTarget.h"

REGISTER_TYPE(HintScreenMechanic)

bool HintScreenMechanic::CanUseCrossHint(const ICrossHintTarget& grid) const {
  return grid.HasUnspelledWords();
}

bool HintScreenMechanic::TryUseCrossHint(ICrossHintTarget& grid) {
  return grid.TryHintNextCell(GetPFXTemplateName());
}

bool HintScreenMechanic::CanUseBlitzHint(ILevelScreen& levelScreen, const IBlitzHintTarget&) const {
  return CanUseDefaultHint(levelScreen);
}

bool HintScreenMechanic::TryUseBlitzHint(ILevelScreen& levelScreen, IBlitzHintTarget& words) {
  // The model has to reveal the letter first, because ShowHintedWord displays what it revealed.
  if (!TryUseDefaultHint(levelScreen)) return false;
  words.ShowHintedWord();
  return true;
}
