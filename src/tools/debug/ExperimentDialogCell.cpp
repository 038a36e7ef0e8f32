/*
 * Shows an experiment's name and builds a cell for each of its variants. What a variant cell needs
 * later, the experiment's name and the shared toggle group, is copied into its data here.
 */
#include "tools/debug/ExperimentDialogCell.h"

#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "engine/widgets/Toggle.h"
#include "services/experiments/ExperimentsConfig.h"

REGISTER_TYPE(ExperimentDialogCell)
REGISTER_TYPE(ExperimentDialogCellLayout)

std::string ExperimentDialogCellData::GetId() const {
  return experimentConfig ? experimentConfig->name : "";
}

void ExperimentDialogCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  if (!data || !data->experimentConfig) return;
  const ExperimentConfig& experiment = *data->experimentConfig;
  SetText(experimentNameText, experiment.name);
  if (!variantCellLayout) return;

  ExperimentVariantDialogCellLayout::CellDatas variants;
  for (const auto& variantConfig : experiment.variants) {
    // Left out because the variant cell reads its config without testing for null.
    if (!variantConfig) continue;
    auto& variant = *variants.emplace_back(std::make_shared<ExperimentVariantDialogCell::CellData>());
    // One group for all variants of the experiment, so that choosing one turns the previous one
    // off.
    variant.toggleGroup = toggleGroup;
    variant.experimentName = experiment.name;
    variant.variantConfig = variantConfig;
  }
  variantCellLayout->PopulateCells(variants);
}
