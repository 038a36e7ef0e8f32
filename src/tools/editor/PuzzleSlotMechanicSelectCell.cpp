/*
 * Draws one choice of the mechanic picker and reports a click on it. Refresh looks the mechanic up
 * by name and sets all the controls from it and the cell data. OnClick merely passes the name on,
 * so the callback decides what choosing means.
 */
#include "tools/editor/PuzzleSlotMechanicSelectCell.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "modes/campaign/mechanics/IPuzzleSlotMechanic.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(PuzzleSlotMechanicSelectCell)

void PuzzleSlotMechanicSelectCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  Refresh();
}

void PuzzleSlotMechanicSelectCell::Refresh() {
  // When the lookup finds nothing, the name is still shown, but without info or icon, and the
  // button is disabled.
  const auto mechanic = MechanicManager::instance().GetPuzzleSlotMechanic(data->mechanic);
  SetText(mechanicName, data->mechanic);
  SetText(mechanicInfo, mechanic ? mechanic->GetLevelEditorInfo() : "");
  SetActive(mechanicIcon, mechanic != nullptr);
  if (mechanic) SetSprite(mechanicIcon, mechanic->GetIcon());
  SetActive(colorBackground, data->isSelected);
  SetColor(colorBackground, selectedColor);
  SetInteractable(selectButton, mechanic && mechanic->IsAllowedInSlot(data->slotIndex));
}

void PuzzleSlotMechanicSelectCell::OnClick() {
  if (data->selectedCallback) data->selectedCallback(data->mechanic);
}
