#pragma once

#include <functional>
#include <memory>

#include "tools/editor/PuzzleObjectiveEditorEntryCell.h"
#include "ui/cells/BaseCellLayoutDialog.h"

class PuzzleLevelConfig;

class PuzzleObjectivesEditorCellLayout
    : public BaseCellLayout<PuzzleObjectiveEditorEntryCell, PuzzleObjectiveEditorEntryCell::CellData> {
  BOOST_DESCRIBE_CLASS(PuzzleObjectivesEditorCellLayout, (BaseCellLayout), (), (), ())
};

/// However it is closed, its entries become the level's objectives. Those of other kinds, for which it has no
/// entry, are lost then.
class PuzzleObjectivesEditorDialog
    : public BaseCellLayoutDialog<PuzzleObjectivesEditorCellLayout, PuzzleObjectiveEditorEntryCell,
                                  PuzzleObjectiveEditorEntryCell::CellData> {
 public:
  void Populate(std::shared_ptr<PuzzleLevelConfig> levelConfig, std::function<void()> onCloseCallback);
  void OnAddObjectiveClick();
  void OnDeleteObjective(PuzzleObjectiveEditorEntryCell& cell) { RemoveCell(&cell, /*animate=*/false); }
  void OnClosed() override;

  BOOST_DESCRIBE_CLASS(PuzzleObjectivesEditorDialog, (BaseCellLayoutDialog), (OnAddObjectiveClick), (), ())

 private:
  void AddEntry(std::shared_ptr<PuzzleLevelObjective> objective);

  std::shared_ptr<PuzzleLevelConfig> m_levelConfig;
};
