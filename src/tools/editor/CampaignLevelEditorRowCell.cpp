/*
 * Turns one row of the edited level into slot cells and reads it back from them. Populate copies
 * the mechanic names of the row data into slot cells, and from then on those cells hold the
 * current content, which GetRowMechanics collects. Changes to the slots are made here, while
 * moving or removing the row is left to callbacks in the cell data.
 */
#include "tools/editor/CampaignLevelEditorRowCell.h"

#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "tools/editor/CampaignLevelEditor.h"
#include "tools/editor/CampaignLevelEditorSlotCell.h"

REGISTER_TYPE(CampaignLevelEditorRowCell)
REGISTER_TYPE(CampaignLevelEditorRowCellLayout)

void CampaignLevelEditorRowCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  slotCellLayout->ClearCells();
  for (const std::string& mechanic : data->row) AddSlot(mechanic);
  Refresh();
}

void CampaignLevelEditorRowCell::Refresh() {
  // The index counts from zero and the label from one, so row 0 reads "1".
  SetText(rowNumber, std::to_string(data->rowIndex + 1));
  SetActive(defaultOptionsContainer, !m_useShiftOptions);
  SetActive(shiftOptionsContainer, m_useShiftOptions);
}

void CampaignLevelEditorRowCell::SetRowIndex(int newIndex) {
  // GetId is derived from this index, so a new index also changes the id under which the layout
  // must find the row.
  data->rowIndex = newIndex;
  Refresh();
}

void CampaignLevelEditorRowCell::ToggleShiftOptions(bool enabled) {
  m_useShiftOptions = enabled;
  Refresh();
}

// --- its slots

std::vector<std::string> CampaignLevelEditorRowCell::GetRowMechanics() const {
  std::vector<std::string> mechanics;
  // Plain slots are kept as empty strings, so a position in the result is the position of the
  // slot.
  for (const auto& slot : slotCellLayout->GetCells()) mechanics.push_back(slot->data->mechanic);
  return mechanics;
}

void CampaignLevelEditorRowCell::AddSlot(const std::string& mechanic) {
  auto slot = std::make_shared<CampaignLevelEditorSlotCell::CellData>();
  // The count before adding is the index of the new slot: after slots 0 to 2 it gets 3.
  slot->index = slotCellLayout->GetCellCount();
  slot->mechanic = mechanic;
  slotCellLayout->AddCell(std::move(slot));
}

void CampaignLevelEditorRowCell::OnAddSlotClick() {
  // The limit holds for clicks only; Populate adds as many slots as the row data has.
  if (slotCellLayout->GetCellCount() < CampaignLevelEditor::MAX_SLOTS) AddSlot("");
}

void CampaignLevelEditorRowCell::OnRemoveSlotClick() {
  slotCellLayout->RemoveCell(slotCellLayout->GetCell(slotCellLayout->GetCellCount() - 1), /*animate=*/false);
}

void CampaignLevelEditorRowCell::OnClearRowClick() {
  for (const auto& slot : slotCellLayout->GetCells()) slot->SetMechanic("");
}

// --- its place

void CampaignLevelEditorRowCell::OnMoveRowUpClick() {
  if (data->moveRowUpCallback) data->moveRowUpCallback(*this);
}

void CampaignLevelEditorRowCell::OnMoveRowDownClick() {
  if (data->moveRowDownCallback) data->moveRowDownCallback(*this);
}

void CampaignLevelEditorRowCell::OnRemoveRowClick() {
  if (data->removeRowCallback) data->removeRowCallback(*this);
}

void CampaignLevelEditorRowCellLayout::Renumber() {
  // All ids are dropped before new ones are given, because they overlap: rows 0, 2, 3 become 0, 1,
  // 2, and "2" then names another row.
  ForgetAllCells();
  for (int index = 0; const auto& row : SortCells()) {
    row->SetRowIndex(index++);
    RememberCell(row->GetId(), *row);
  }
}
