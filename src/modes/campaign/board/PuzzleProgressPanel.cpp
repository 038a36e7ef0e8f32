/*
 * Hands the level's ranks to the base panel and turns its objectives into cells.
 */
#include "modes/campaign/board/PuzzleProgressPanel.h"

#include "economy/Entries.h"
#include "engine/core/Describe.h"
#include "modes/campaign/board/BasePuzzleLevelScreen.h"
#include "modes/campaign/board/PuzzleObjectiveCell.h"
#include "modes/campaign/progress/PuzzleLevelObjective.h"

REGISTER_TYPE(PuzzleProgressPanel)

void PuzzleProgressPanel::Populate(ILevelScreen& screen) {
  BaseProgressPanel::Populate(screen);
  // The ranks are skipped while there is no level screen or no config.
  if (const auto level = levelScreen() ? levelScreen()->levelConfig() : nullptr)
    PopulateRanks(level->ranks, {}, /*showRanks=*/true);
}

void PuzzleProgressPanel::PopulateObjectives(const Objectives& objectives) {
  if (!objectiveLayout) return;
  PuzzleObjectiveCellLayout::CellDatas cellDatas;
  // AllOf picks out the PuzzleLevelObjectives; each gets cell data that shares the objective, so
  // the cell can follow its progress.
  for (const auto& objective : Entries::AllOf<PuzzleLevelObjective>(objectives))
    cellDatas.push_back(std::make_shared<PuzzleObjectiveCellData>(objective));
  objectiveLayout->PopulateCells(cellDatas);
}
