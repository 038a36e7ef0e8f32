/*
 * Lists the experiments with their variants and restarts the game once the tester is done. The
 * variant cells record choices as they are made, so updating merely saves and restarts, while
 * resetting first empties every override.
 */
#include "tools/debug/ExperimentDialog.h"

#include <sstream>

#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "save/session/SessionManager.h"
#include "services/experiments/ExperimentManager.h"
#include "services/experiments/ExperimentsConfig.h"
#include "tools/debug/ExperimentDialogCell.h"

REGISTER_TYPE(ExperimentDialog)

void ExperimentDialog::Populate() {
  PopulateInfoText();
  PopulateCells();
}

void ExperimentDialog::PopulateInfoText() {
  if (!infoText) return;
  // The manager is asked for its tag only once it exists and is initialized; until then the text
  // is empty.
  const bool isKnown = ExperimentManager::exists() && ExperimentManager::instance().initialized;
  std::istringstream tag(isKnown ? ExperimentManager::instance().GetActiveExperimentsTag() : "");
  std::string lines;
  // A tag of "a,b" gives two indented lines under the heading. An empty tag gives none, and the
  // heading is left out too.
  for (std::string experiment; std::getline(tag, experiment, ',');) lines += "\n\t" + experiment;
  infoText->SetText(lines.empty() ? "" : "Active Experiments :" + lines);
}

void ExperimentDialog::PopulateCells() {
  if (!experimentCellLayout) return;
  ExperimentDialogCellLayout::CellDatas experiments;
  for (const auto& config : ExperimentManager::instance().GetExperimentConfigs())
    experiments.emplace_back(std::make_shared<ExperimentDialogCell::CellData>())->experimentConfig = config;
  experimentCellLayout->PopulateCells(experiments);
}

void ExperimentDialog::OnResetButtonClick() {
  auto& experiments = ExperimentManager::instance();
  // An empty name takes the place of the chosen variant. Nothing is saved in the loop, as one save
  // follows for all of them.
  for (const auto& config : experiments.GetExperimentConfigs())
    experiments.SetExperimentOverride(config->name, "", /*saveUser=*/false);
  SaveUserAndRestart();
}

void ExperimentDialog::SaveUserAndRestart() {
  Close(/*skipTween=*/true);  // a choice made from now on would miss the save
  SessionManager::instance().SaveAndRestartHard();
}
