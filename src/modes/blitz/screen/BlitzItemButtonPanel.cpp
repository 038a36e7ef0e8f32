#include "modes/blitz/screen/BlitzItemButtonPanel.h"

#include "engine/core/Describe.h"
#include "modes/blitz/screen/BlitzLevelScreen.h"
#include "modes/blitz/words/BlitzWordPanel.h"
#include "plate/mechanics/HintChooseSlotScreenMechanic.h"

REGISTER_TYPE(BlitzItemButtonPanel)

bool BlitzItemButtonPanel::IsChoosingSlot() const {
  return levelScreen() && dynamic_cast<HintChooseSlotScreenMechanic*>(GetCurrentItemMechanic());
}

void BlitzItemButtonPanel::OnDarkenScreen() {
  BaseItemButtonPanel::OnDarkenScreen();
  if (!IsChoosingSlot()) return;

  LowerSlots();
  m_slots = levelScreen()->wordPanel->GetBlankSlots();
  for (const Ref<BlitzSlotCell>& slot : m_slots)
    slot->Lift(DARKEN_SCREEN_SORTING_LAYER, SLOT_SORTING_ORDER,
               Bound(*this, [this](BlitzSlotCell& cell) { OnBlitzSlotCellClick(cell); }));
}

void BlitzItemButtonPanel::OnBlitzSlotCellClick(BlitzSlotCell& slot) {
  if (!IsChoosingSlot() || IsUsingItem() || !slot.IsBlank()) return;

  const Ref<BlitzSlotCell> previous = std::exchange(levelScreen()->lastClickedSlot, slot);
  if (previous && previous != slot) previous->SetConfirmButtonVisible(false);

  if (slot.IsConfirmButtonVisible())
    StartRoutine(UseCurrentItem());
  else
    slot.SetConfirmButtonVisible(true);
}

void BlitzItemButtonPanel::OnUndarkenScreen() {
  BaseItemButtonPanel::OnUndarkenScreen();
  if (levelScreen() && levelScreen()->lastClickedSlot)
    levelScreen()->lastClickedSlot->SetConfirmButtonVisible(false);
}

void BlitzItemButtonPanel::RemoveCanvasOverrideSorting() {
  BaseItemButtonPanel::RemoveCanvasOverrideSorting();
  LowerSlots();
}

void BlitzItemButtonPanel::LowerSlots() {
  for (const Ref<BlitzSlotCell>& slot : std::exchange(m_slots, {}))
    if (slot) slot->Lower();
}
