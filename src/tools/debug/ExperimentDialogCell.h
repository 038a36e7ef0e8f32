/*
 * Describes an experiment's cell, which holds a nested layout of variant cells, and the layout
 * that lists such cells.
 */
#pragma once

#include "tools/debug/ExperimentVariantDialogCell.h"

class ExperimentConfig;

struct ExperimentDialogCellData : ICellData {
  // May be null: the id is then empty and the cell shows no experiment.
  std::shared_ptr<ExperimentConfig> experimentConfig;

  std::string GetId() const override;
};

/// An experiment with its variants.
class ExperimentDialogCell : public BaseCell<ExperimentDialogCellData> {
 public:
  using CellData = ExperimentDialogCellData;

  Ref<Label> experimentNameText;
  Ref<ExperimentVariantDialogCellLayout> variantCellLayout;
  // Handed to the variant cells through their data, which ties their toggles together.
  Ref<ToggleGroup> toggleGroup;

  void Populate(std::shared_ptr<CellData> cellData) override;

  BOOST_DESCRIBE_CLASS(ExperimentDialogCell, (BaseCell), (experimentNameText, variantCellLayout, toggleGroup),
                       (), ())
};

class ExperimentDialogCellLayout
    : public BaseCellLayout<ExperimentDialogCell, ExperimentDialogCell::CellData> {
  BOOST_DESCRIBE_CLASS(ExperimentDialogCellLayout, (BaseCellLayout), (), (), ())
};
