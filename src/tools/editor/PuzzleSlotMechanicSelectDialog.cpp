/*
 * Offers the slot mechanics for one slot and writes the choice back to it. Populate makes a choice
 * for each distinct name, with the slot's index and whether the slot holds that mechanic now. A
 * click returns through OnMechanicSelected, which changes the slot and closes the dialog.
 */
#include "tools/editor/PuzzleSlotMechanicSelectDialog.h"

#include "engine/core/Describe.h"
#include "foundation/util/Lists.h"
#include "plate/mechanics/MechanicManager.h"
#include "tools/editor/CampaignLevelEditorSlotCell.h"

REGISTER_TYPE(PuzzleSlotMechanicSelectCellLayout)
REGISTER_TYPE(PuzzleSlotMechanicSelectDialog)

static std::vector<std::string> GetSlotMechanicNames() {
  const auto& config = MechanicManager::instance().config();
  if (!config || !config->puzzleSlotMechanics) return {};
  std::vector<std::string> names;
  // Null entries are skipped and the first of equal names is kept, so A, B, A gives A, B.
  for (const auto& mechanic : *config->puzzleSlotMechanics)
    if (mechanic && !Contains(names, mechanic->GetName())) names.push_back(mechanic->GetName());
  return names;
}

void PuzzleSlotMechanicSelectDialog::Populate(Ref<CampaignLevelEditorSlotCell> selectedSlot) {
  m_selectedSlot = selectedSlot;
  if (!selectedSlot || !selectedSlot->data) return;

  CellDatas choices;
  for (const std::string& name : GetSlotMechanicNames()) {
    // The reference is to the shared cell data, not to the vector's element, so it stays valid as
    // the vector grows.
    auto& choice = *choices.emplace_back(std::make_shared<PuzzleSlotMechanicSelectCell::CellData>());
    choice.mechanic = name;
    choice.slotIndex = selectedSlot->data->index;
    choice.isSelected = name == selectedSlot->data->mechanic;
    choice.selectedCallback = Bound(*this, [this](const std::string& chosen) { OnMechanicSelected(chosen); });
  }
  PopulateCells(choices);
}

void PuzzleSlotMechanicSelectDialog::OnMechanicSelected(const std::string& mechanicName) {
  if (!m_selectedSlot) return;
  m_selectedSlot->SetMechanic(mechanicName);
  Close(/*skipTween=*/false);
}
