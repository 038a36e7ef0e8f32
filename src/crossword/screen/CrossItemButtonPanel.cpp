/*
 * Lets the player choose a slot of the grid. Blank cells come from the play, Lift raises a slot
 * above the darkened screen and makes it clickable, and Lower takes back both.
 */
#include "crossword/screen/CrossItemButtonPanel.h"

#include "content/audio/AudioManager.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(CrossItemButtonPanel)

auto CrossItemButtonPanel::GetBlankSlots() const -> Slots {
  Slots slots;
  for (const CrossCell cell : levelScreen()->play().GetBlankCells())
    slots.push_back(levelScreen()->slotPanel->GetCell(cell));
  return slots;
}

void CrossItemButtonPanel::Lift(CrossSlotCell& slot) {
  slot.OverrideSorting(DARKEN_SCREEN_SORTING_LAYER, SLOT_SORTING_ORDER);
  // Replaces the slot's click callback, which Lower sets to null.
  slot.SetOnCellClickCallback(Bound(*this, [this](CrossSlotCell& cell) { OnCrossSlotCellClick(cell); }));
}

void CrossItemButtonPanel::Lower(CrossSlotCell& slot) {
  slot.RestoreSortingLayer();
  slot.SetOnCellClickCallback(nullptr);
}

void CrossItemButtonPanel::OnCrossSlotCellClick(CrossSlotCell& slot) {
  // The sound is played only if ChooseSlot accepts the slot.
  if (ChooseSlot(slot)) AudioManager::instance().PlayEffect("UI_ButtonToggle");
}
