/*
 * Loads a draft of the selected level into input fields and row cells, and writes it back when the
 * editor closes. Until then the cells hold the rows and the fields hold the numbers, while the
 * objectives dialog works on the draft itself. Closing gathers the controls into the draft, checks
 * the rows, writes the file, hands the config to CampaignManager and plays the level. If the check
 * or the write fails, the editor stays open and says why.
 */
#include "tools/editor/CampaignLevelEditor.h"

#include <fmt/core.h>

#include "engine/core/Describe.h"
#include "engine/system/Files.h"
#include "engine/text/Label.h"
#include "foundation/config/JsonUtil.h"
#include "modes/campaign/board/CampaignLevelScreen.h"
#include "modes/campaign/progress/CampaignManager.h"
#include "tools/ToolControls.h"
#include "tools/editor/CampaignLevelEditorRowCell.h"
#include "tools/editor/PuzzleObjectivesEditorDialog.h"
#include "tools/generator/GeneratorToolUtil.h"
#include "tools/generator/ToolFiles.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(CampaignLevelEditor)

// --- opening

void CampaignLevelEditor::Load(BaseScreen& screen) {
  m_levelScreen = dynamic_cast<CampaignLevelScreen*>(&screen);
  if (!m_levelScreen)
    return Log::Warning("Unable to load campaign level editor, campaign level screen is null", this);
  m_levelName = CampaignManager::instance().GetSelectedLevelName();
  m_levelConfig = MakeDraft();
  SetText(levelName, m_levelName);
  if (!m_levelConfig)
    return Log::Warning("Unable to load campaign level editor, campaign level config is null", this);

  SetInputField(movesInput, m_levelConfig->moves);
  // The fields stand in the order of their ranks, so the first gets the score for rank 1 and the
  // last that for rank 3.
  for (int rank = 1; const auto& input : {oneStarInput, twoStarInput, threeStarInput})
    SetInputField(input, m_levelConfig->GetScoreRequiredForRank(rank++));
  for (const auto& row : m_levelConfig->rows) AddRow(row);
  RefreshEditObjectivesButton();
}

std::shared_ptr<PuzzleLevelConfig> CampaignLevelEditor::MakeDraft() const {
  // Writing the config out and reading it back gives a copy that shares nothing with the level
  // being played. The default level stands for one that does not exist yet, so its draft starts
  // empty.
  if (m_levelName != CampaignManager::DEFAULT_LEVEL)
    return JsonUtil::DeserializeObject<PuzzleLevelConfig>(
        JsonUtil::SerializeObject(m_levelScreen->levelConfig()));
  Log::Info("Level config for " + m_levelName + " not found, creating...", this);
  return std::make_shared<PuzzleLevelConfig>();
}

void CampaignLevelEditor::SetInputField(const Ref<TextInput>& input, int value) {
  if (input) input->SetText(std::to_string(value));
}

int CampaignLevelEditor::GetInputField(const Ref<TextInput>& input) {
  return ToolControls::ReadNumber<int>(input);
}

// --- rows

void CampaignLevelEditor::AddRow(std::vector<std::string> mechanics) {
  using Row = CampaignLevelEditorRowCell;
  auto rowData = std::make_shared<Row::CellData>();
  // The count before adding is the next free index: with 4 rows, numbered 0 to 3, the new one gets
  // 4.
  rowData->rowIndex = rowCellLayout->GetCellCount();
  rowData->row = std::move(mechanics);
  rowData->removeRowCallback = Bound(*this, [this](Row& row) { RemoveRow(row); });
  rowData->moveRowUpCallback = Bound(*this, [this](Row& row) { MoveRowUp(row); });
  rowData->moveRowDownCallback = Bound(*this, [this](Row& row) { MoveRowDown(row); });
  // ToggleShiftOptions reaches just the rows that exist when it is called, so a new row is given
  // the current setting here.
  if (Row* row = rowCellLayout->AddCell(std::move(rowData))) row->ToggleShiftOptions(m_useShiftOptions);
}

void CampaignLevelEditor::OnAddRowClick() {
  const auto* last = rowCellLayout->GetCell(rowCellLayout->GetCellCount() - 1);
  // A new row starts as a copy of the last one, or with a single blank slot when there is none.
  AddRow(last ? last->GetRowMechanics() : PuzzleLevelConfig::Row{""});
}

void CampaignLevelEditor::RemoveRow(CampaignLevelEditorRowCell& row) {
  rowCellLayout->RemoveCell(&row, /*animate=*/false);
  // Closes the gap in the indices, on which AddRow and SwapWithNeighbour depend.
  rowCellLayout->Renumber();
}

void CampaignLevelEditor::SwapWithNeighbour(CampaignLevelEditorRowCell& row, int offset) {
  auto* neighbour = rowCellLayout->GetCell(row.data->rowIndex + offset);
  // The first row has no neighbour below and the last none above, so there they stay put.
  if (!neighbour) return;
  // Exchanges the indices and not the contents: row 2 moved up becomes 3, and its neighbour
  // becomes 2. Renumber then brings the layout in line.
  std::swap(row.data->rowIndex, neighbour->data->rowIndex);
  rowCellLayout->Renumber();
}

void CampaignLevelEditor::ToggleShiftOptions(bool enabled) {
  m_useShiftOptions = enabled;
  for (const auto& row : rowCellLayout->GetCells()) row->ToggleShiftOptions(enabled);
}

// --- objectives

void CampaignLevelEditor::OnEditObjectivesClick() {
  // The dialog is given the draft itself, so what it applies is written with the rest. The
  // callback keeps the count on the button right.
  if (auto* dialog =
          ViewManager::instance().StackDialog<PuzzleObjectivesEditorDialog>(/*hideCurrentDialog=*/true))
    dialog->Populate(m_levelConfig, Bound(*this, [this] { RefreshEditObjectivesButton(); }));
}

void CampaignLevelEditor::RefreshEditObjectivesButton() {
  const size_t count = m_levelConfig ? m_levelConfig->objectives.size() : 0;
  SetText(editObjectivesButtonText, "OBJECTIVES (" + (count > 0 ? std::to_string(count) : "NONE") + ")");
}

// --- closing

void CampaignLevelEditor::OnDoneClick() {
  ViewManager::instance().ToggleLevelEditor();
}

bool CampaignLevelEditor::Unload() {
  // The dialog of the objectives applies them when it closes.
  ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
  // Without a draft there is nothing to write, but the editor may still close.
  if (!m_levelConfig) {
    Log::Warning("Unable to save level config, level config is null.", this);
  } else {
    ReadControls();
    // Must come after ReadControls, which fills the rows from the cells.
    const bool isNewAndEmpty = m_levelName == CampaignManager::DEFAULT_LEVEL && m_levelConfig->rows.empty();
    if (!isNewAndEmpty && !TrySave()) return false;
  }
  // Comes after the save, so that the level is played with the config just set.
  if (m_levelScreen) m_levelScreen->PlaySelectedLevel();
  return true;
}

void CampaignLevelEditor::ReadControls() {
  m_levelConfig->moves = GetInputField(movesInput);
  m_levelConfig->ranks = {GetInputField(oneStarInput), GetInputField(twoStarInput),
                          GetInputField(threeStarInput)};
  // Rebuilt from the cells, so that removed rows are gone and moved ones stand in their new order.
  m_levelConfig->rows.clear();
  for (const auto& row : rowCellLayout->GetCells()) m_levelConfig->rows.push_back(row->GetRowMechanics());
}

/// Empty when the level can be played.
std::string CampaignLevelEditor::FindFault() const {
  // Stops at the first fault and counts rows from 1: if the third is the first to have a wrong
  // size, the text begins with "Row 3".
  for (int number = 1; const auto& row : rowCellLayout->GetCells()) {
    if (!PuzzleLevelConfig::CanDealPlateFor(int(row->GetRowMechanics().size())))
      return fmt::format("Row {} can't be played: a row has 3 to {} slots.", number, MAX_SLOTS);
    ++number;
  }
  return rowCellLayout->GetCellCount() == 0 ? "A level needs a row." : "";
}

bool CampaignLevelEditor::TrySave() {
  // Kept so that OnFrame can follow it while the editor stays open.
  m_fault = FindFault();
  ShowStatus(m_fault);
  if (!m_fault.empty()) return false;

  const std::string path =
      GeneratorToolUtil::GetConfigFilePath() + "campaign_levels/" + m_levelName + ".json";
  // The text before the first brace is put back in front of the new JSON. A file that can't be
  // read counts as "{", which gives an empty note.
  const std::string before = Files::Read(path).value_or("{");
  const std::string note = before.substr(0, before.find('{'));  // what the level teaches
  try {
    ToolFiles::Write(path, note + JsonUtil::SerializeAndPackObject(m_levelConfig));
  } catch (const std::runtime_error& error) {
    // m_fault is empty here, so OnFrame leaves this message standing.
    ShowStatus(error.what());
    return false;
  }
  // Reached only once the file is written, so a failed write leaves the manager with its old
  // config.
  CampaignManager::instance().SetLevelConfig(m_levelName, m_levelConfig);
  return true;
}

void CampaignLevelEditor::OnFrame() {
  // Does nothing until a refused close has set a fault. From then on the rows are checked each
  // frame: the text changes with the fault, and is cleared once none is left.
  if (m_fault.empty() || m_fault == FindFault()) return;
  m_fault = FindFault();
  ShowStatus(m_fault);
}

void CampaignLevelEditor::ShowStatus(const std::string& reason) {
  SetText(statusText, reason);
  SetColor(statusText, ToolControls::RED);
}
