/*
 * Shows the mechanic of one slot and lets the pointer change it. Right clicks, the row's clear
 * button and the picker dialog all go through SetMechanic, which writes the cell data and redraws,
 * so the row can read the current name from the data.
 */
#include "tools/editor/CampaignLevelEditorSlotCell.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Input.h"
#include "modes/campaign/mechanics/IPuzzleSlotMechanic.h"
#include "plate/mechanics/MechanicManager.h"
#include "tools/editor/PuzzleSlotMechanicSelectDialog.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(CampaignLevelEditorSlotCell)
REGISTER_TYPE(CampaignLevelEditorSlotCellLayout)

void CampaignLevelEditorSlotCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  Refresh();
}

void CampaignLevelEditorSlotCell::Refresh() {
  // An empty name is not looked up. A name without a mechanic looks like a plain slot, but stays
  // in the data.
  const auto mechanic =
      data->mechanic.empty() ? nullptr : MechanicManager::instance().GetPuzzleSlotMechanic(data->mechanic);
  SetText(mechanicInfo, mechanic ? mechanic->GetLevelEditorInfo() : "");
  SetActive(mechanicIcon, mechanic != nullptr);
  if (mechanic) SetSprite(mechanicIcon, mechanic->GetIcon());
}

void CampaignLevelEditorSlotCell::SetMechanic(const std::string& mechanicName) {
  data->mechanic = mechanicName;
  Refresh();
}

void CampaignLevelEditorSlotCell::OnTap(const PointerEvent& event) {
  // The slot and the cache swap values: with "A" in the slot and an empty cache, one right click
  // empties the slot and the next brings "A" back.
  if (event.button == PointerButton::Right)
    return SetMechanic(std::exchange(m_cachedMechanic, data->mechanic));
  if (event.button != PointerButton::Left) return;
  if (auto* picker =
          ViewManager::instance().StackDialog<PuzzleSlotMechanicSelectDialog>(/*hideCurrentDialog=*/true))
    picker->Populate(this);
}
