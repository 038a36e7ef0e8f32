#pragma once

#include <functional>
#include <memory>
#include <string>

#include "ui/cells/BaseCell.h"

class DropDown;
class PuzzleLevelObjective;
class PuzzleObjectiveEditorEntryCell;
class TextInput;

struct PuzzleObjectiveEditorEntryCellData : ICellData {
  std::shared_ptr<PuzzleLevelObjective> objective;
  std::function<void(PuzzleObjectiveEditorEntryCell&)> deleteCallback;

  std::string GetId() const override { return ""; }
};

/// One objective of the edited level: what it asks for, and how much of it.
class PuzzleObjectiveEditorEntryCell : public BaseCell<PuzzleObjectiveEditorEntryCellData> {
 public:
  using CellData = PuzzleObjectiveEditorEntryCellData;

  Ref<Image> objectiveIcon;
  Ref<DropDown> objectiveDropdown;
  Ref<TextInput> objectiveAmount;

  void Populate(std::shared_ptr<CellData> cellData) override;
  void OnDropdownValueChanged();
  void OnDeleteClick();  ///< asks first
  /// The objective itself, which only now takes on what the controls say.
  std::shared_ptr<PuzzleLevelObjective> GetUpdatedObjective();

  BOOST_DESCRIBE_CLASS(PuzzleObjectiveEditorEntryCell, (BaseCell),
                       (objectiveIcon, objectiveDropdown, objectiveAmount, OnDropdownValueChanged,
                        OnDeleteClick),
                       (), ())

 private:
  void RefreshIcon();

  std::string m_selectedObjectiveName;
};
