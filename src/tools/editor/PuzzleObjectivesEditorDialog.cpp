/*
 * Edits the objectives of one level, with an entry cell for each. Populate makes the entries from
 * the config, and adding or deleting then changes the cells alone. OnClosed rebuilds the config's
 * list from the cells that are left, so until then the config still lists the old objectives.
 */
#include "tools/editor/PuzzleObjectivesEditorDialog.h"

#include "economy/Entries.h"
#include "engine/core/Describe.h"
#include "modes/campaign/progress/PuzzleLevelConfig.h"
#include "modes/campaign/progress/PuzzleLevelObjective.h"

REGISTER_TYPE(PuzzleObjectivesEditorCellLayout)
REGISTER_TYPE(PuzzleObjectivesEditorDialog)

void PuzzleObjectivesEditorDialog::Populate(std::shared_ptr<PuzzleLevelConfig> levelConfig,
                                            std::function<void()> onCloseCallback) {
  SetTitleText("Level Objectives");
  m_levelConfig = std::move(levelConfig);
  afterClosing = std::move(onCloseCallback);
  // Clearing comes before the null check, so that a missing config gives an empty list and not the
  // entries of the level before.
  ClearCells();
  if (!m_levelConfig) return;
  for (const auto& objective : Entries::AllOf<PuzzleLevelObjective>(m_levelConfig->objectives))
    AddEntry(objective);
}

void PuzzleObjectivesEditorDialog::AddEntry(std::shared_ptr<PuzzleLevelObjective> objective) {
  auto entry = std::make_shared<PuzzleObjectiveEditorEntryCell::CellData>();
  entry->objective = std::move(objective);
  entry->deleteCallback =
      Bound(*this, [this](PuzzleObjectiveEditorEntryCell& cell) { OnDeleteObjective(cell); });
  AddCell(std::move(entry));
}

void PuzzleObjectivesEditorDialog::OnAddObjectiveClick() {
  auto objective = std::make_shared<PuzzleLevelObjective>();
  // A new objective starts with an allowed name, so its dropdown finds a matching option.
  objective->name = PuzzleLevelObjective::allowedObjectives.front();
  objective->amount = 1;
  AddEntry(std::move(objective));
}

void PuzzleObjectivesEditorDialog::OnClosed() {
  if (m_levelConfig) {
    // The entries share ownership of their objectives, so these survive the clearing and can be
    // put back in cell order.
    m_levelConfig->objectives.clear();
    for (const auto& entry : GetCells()) m_levelConfig->objectives.push_back(entry->GetUpdatedObjective());
  }
  BaseDialog::OnClosed();
}
