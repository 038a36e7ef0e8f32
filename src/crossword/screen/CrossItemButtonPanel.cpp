#include "crossword/screen/CrossItemButtonPanel.h"

#include "content/audio/AudioManager.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "engine/core/Describe.h"
#include "plate/mechanics/HintChooseSlotScreenMechanic.h"

REGISTER_TYPE(CrossItemButtonPanel)

bool CrossItemButtonPanel::IsChoosingSlot() const {
  return levelScreen() && dynamic_cast<HintChooseSlotScreenMechanic*>(GetCurrentItemMechanic());
}

void CrossItemButtonPanel::OnDarkenScreen() {
  BaseItemButtonPanel::OnDarkenScreen();
  if (!IsChoosingSlot()) return;

  LowerSlots();
  for (const Ref<CrossSlotCell>& slot : levelScreen()->slotPanel->GetCells()) {
    if (!slot->IsBlank()) continue;
    slot->OverrideSorting(DARKEN_SCREEN_SORTING_LAYER, SLOT_SORTING_ORDER);
    slot->SetOnCellClickCallback(Bound(*this, [this](CrossSlotCell& cell) { OnCrossSlotCellClick(cell); }));
    m_slots.push_back(slot);
  }
}

void CrossItemButtonPanel::OnCrossSlotCellClick(CrossSlotCell& slot) {
  // A word that was still appearing may have filled the cell since it was lifted.
  if (!IsChoosingSlot() || IsUsingItem() || !slot.IsBlank()) return;

  const Ref<CrossSlotCell> previous = std::exchange(levelScreen()->lastClickedSlot, slot);
  if (previous && previous != slot) previous->SetConfirmButtonVisible(false);
  if (slot.IsConfirmButtonVisible()) {
    StartRoutine(UseCurrentItem());
    return;
  }
  slot.SetConfirmButtonVisible(true);
  AudioManager::instance().PlayEffect("UI_ButtonToggle");
}

void CrossItemButtonPanel::OnUndarkenScreen() {
  BaseItemButtonPanel::OnUndarkenScreen();
  if (levelScreen() && levelScreen()->lastClickedSlot)
    levelScreen()->lastClickedSlot->SetConfirmButtonVisible(false);
}

void CrossItemButtonPanel::RemoveCanvasOverrideSorting() {
  BaseItemButtonPanel::RemoveCanvasOverrideSorting();
  LowerSlots();
}

void CrossItemButtonPanel::LowerSlots() {
  for (const Ref<CrossSlotCell>& slot : std::exchange(m_slots, {})) {
    if (!slot) continue;
    slot->RestoreSortingLayer();
    slot->SetOnCellClickCallback(nullptr);
  }
}
