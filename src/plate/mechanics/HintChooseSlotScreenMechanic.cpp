/*
 * Implements the hint on a picked letter: the screen holds the pick, and this class only checks
 * for a choice and asks for the reveal.
 */
#include "plate/mechanics/HintChooseSlotScreenMechanic.h"

#include "engine/core/Describe.h"
#include "plate/mechanics/IBlitzHintTarget.h"
#include "plate/mechanics/ICrossHintTarget.h"

REGISTER_TYPE(HintChooseSlotScreenMechanic)

bool HintChooseSlotScreenMechanic::CanUseCrossHint(const ICrossHintTarget& grid) const {
  return grid.CountCellsToHint(*this) > 1;
}

bool HintChooseSlotScreenMechanic::TryUseCrossHint(ICrossHintTarget& grid) {
  return grid.TryHintChosenCell(GetPFXTemplateName());
}

bool HintChooseSlotScreenMechanic::CanUseBlitzHint(ILevelScreen&, const IBlitzHintTarget& words) const {
  // Two hidden slots pass; a single one leaves nothing to choose.
  return words.CountHiddenSlots() > 1;
}

bool HintChooseSlotScreenMechanic::TryUseBlitzHint(ILevelScreen&, IBlitzHintTarget& words) {
  return words.TryHintChosenSlot();
}
