/*
 * Shows one variant as a toggle and passes the player's choice to ExperimentManager, which is also
 * asked for the active variant.
 */
#include "tools/debug/ExperimentVariantDialogCell.h"

#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "engine/widgets/Toggle.h"
#include "services/experiments/ExperimentManager.h"
#include "services/experiments/ExperimentsConfig.h"

REGISTER_TYPE(ExperimentVariantDialogCell)
REGISTER_TYPE(ExperimentVariantDialogCellLayout)

std::string ExperimentVariantDialogCellData::GetId() const {
  // The experiment's name in front keeps variants of the same name apart, as in "First:A" and
  // "Second:A".
  return experimentName + ":" + variantConfig->name;
}

void ExperimentVariantDialogCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  if (!data) return;
  const ExperimentVariantConfig& variant = *data->variantConfig;
  SetText(variantNameText, variant.isDefault ? variant.name + " (default)" : variant.name);
  if (!toggle) return;

  const std::string activeName = ExperimentManager::instance().GetActiveVariantName(data->experimentName);
  toggle->SetGroup(data->toggleGroup.get());
  // With no active variant the toggle stays off, even for the default one.
  toggle->SetOn(!activeName.empty() && activeName == variant.name);
}

/// Of a group, the one that goes off is heard first.
void ExperimentVariantDialogCell::OnValueChanged() {
  // Going from A to B records an empty name and then B. In the other order the empty name would
  // come last and wipe out the choice.
  const std::string variantName = toggle->IsOn() ? data->variantConfig->name : "";
  ExperimentManager::instance().SetExperimentOverride(data->experimentName, variantName, /*saveUser=*/true);
}
