/*
 * Fills a stage's header and the buttons of its levels. Populate lets BaseCell take the data
 * first, because both helpers read it. Everything shown is then looked up in
 * CampaignProgressManager by world name and stage index.
 */
#include "modes/campaign/dialogs/CampaignStageCell.h"

#include <fmt/core.h>

#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "modes/campaign/dialogs/CampaignLevelSelectCell.h"
#include "modes/campaign/progress/CampaignProgressManager.h"

REGISTER_TYPE(CampaignStageCell)
REGISTER_TYPE(CampaignStageCellLayout)

void CampaignStageCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  PopulateTopContainer();
  PopulateLevelSelectButtonContainer();
}

void CampaignStageCell::PopulateTopContainer() {
  const CampaignProgressManager& progress = CampaignProgressManager::instance();
  const auto& [world, stage] = std::tie(data->worldName, data->stageIndex);
  // Indices count from 0 and the player from 1: stage index 0 reads "1".
  SetText(stageNumber, std::to_string(stage + 1));
  SetText(stageName, progress.LocalizeStage(world, stage));
  // Earned over possible: 7 of 15 stars read "7/15".
  SetText(stageStars, fmt::format("{}/{}", progress.GetEarnedRankForStage(world, stage),
                                  progress.GetMaxRankForStage(world, stage)));
}

void CampaignStageCell::PopulateLevelSelectButtonContainer() {
  if (!levelSelectCellLayout) return;
  const int count =
      CampaignProgressManager::instance().GetLevelCountForStage(data->worldName, data->stageIndex);
  CampaignLevelSelectCellLayout::CellDatas levels;
  // Locked levels get a cell too; CampaignLevelSelectCell::Populate disables their button.
  for (int index = 0; index < count; ++index)
    levels.push_back(std::make_shared<CampaignLevelSelectCellData>(data->worldName, data->stageIndex, index));
  levelSelectCellLayout->StartPopulateCellsRoutine(std::move(levels));
}
