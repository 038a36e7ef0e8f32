/*
 * Describes a variant's cell and the data it works from. The data carries everything needed to
 * read and set the override, so the cell never has to ask its parent.
 */
#pragma once

#include <memory>
#include <string>

#include "ui/cells/BaseCellLayout.h"

class ExperimentVariantConfig;
class Toggle;
class ToggleGroup;

struct ExperimentVariantDialogCellData : ICellData {
  // Shared by the variants of one experiment.
  Ref<ToggleGroup> toggleGroup;
  std::string experimentName;
  // Must not be null: the id, the label and the recorded choice are read from it untested.
  std::shared_ptr<ExperimentVariantConfig> variantConfig;

  std::string GetId() const override;
};

/// Choosing it makes it the player's override. Merely showing the active variant records none.
class ExperimentVariantDialogCell : public BaseCell<ExperimentVariantDialogCellData> {
 public:
  using CellData = ExperimentVariantDialogCellData;

  Ref<Label> variantNameText;
  Ref<Toggle> toggle;

  void Populate(std::shared_ptr<CellData> cellData) override;
  // Runs for a toggle that goes off as well as for one that goes on.
  void OnValueChanged();

  BOOST_DESCRIBE_CLASS(ExperimentVariantDialogCell, (BaseCell), (variantNameText, toggle, OnValueChanged), (),
                       ())
};

class ExperimentVariantDialogCellLayout
    : public BaseCellLayout<ExperimentVariantDialogCell, ExperimentVariantDialogCell::CellData> {
  BOOST_DESCRIBE_CLASS(ExperimentVariantDialogCellLayout, (BaseCellLayout), (), (), ())
};
