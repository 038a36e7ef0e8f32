/*
 * Lets the player pick a blank slot for an item: the word panel supplies the slots, Lift raises
 * one above the darkened screen with a click handler, and a click goes on to ChooseSlot.
 */
#include "modes/blitz/screen/BlitzItemButtonPanel.h"

#include "engine/core/Describe.h"
#include "modes/blitz/screen/BlitzLevelScreen.h"
#include "modes/blitz/words/BlitzWordPanel.h"

REGISTER_TYPE(BlitzItemButtonPanel)

auto BlitzItemButtonPanel::GetBlankSlots() const -> Slots {
  return levelScreen()->wordPanel->GetBlankSlots();
}

void BlitzItemButtonPanel::Lift(BlitzSlotCell& slot) {
  slot.Lift(DARKEN_SCREEN_SORTING_LAYER, SLOT_SORTING_ORDER,
            Bound(*this, [this](BlitzSlotCell& cell) { OnBlitzSlotCellClick(cell); }));
}

void BlitzItemButtonPanel::Lower(BlitzSlotCell& slot) {
  slot.Lower();
}

void BlitzItemButtonPanel::OnBlitzSlotCellClick(BlitzSlotCell& slot) {
  ChooseSlot(slot);
}
