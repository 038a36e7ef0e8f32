/*
 * Describes a stage's cell in the level list and the data it is filled from.
 * CampaignLevelSelectDialog makes one data object per stage, and each cell in turn fills its own
 * nested layout with that stage's levels.
 */
#pragma once

#include <string>

#include "ui/cells/BaseCellLayout.h"

class CampaignLevelSelectCellLayout;

struct CampaignStageCellData : ICellData {
  CampaignStageCellData(std::string worldName, int stageIndex)
      : worldName(std::move(worldName)), stageIndex(stageIndex) {}
  // The world is not part of the ID, so IDs are unique only within one world's list.
  std::string GetId() const override { return std::to_string(stageIndex); }

  std::string worldName;
  int stageIndex;
};

/// A stage in the list of levels: its name, the stars earned in it, and its levels.
class CampaignStageCell : public BaseCell<CampaignStageCellData> {
 public:
  using CellData = CampaignStageCellData;

  Ref<Label> stageNumber, stageName, stageStars;
  Ref<CampaignLevelSelectCellLayout> levelSelectCellLayout;

  void Populate(std::shared_ptr<CellData> cellData) override;

  BOOST_DESCRIBE_CLASS(CampaignStageCell, (BaseCell),
                       (stageNumber, stageName, stageStars, levelSelectCellLayout), (), ())

 private:
  void PopulateTopContainer();
  void PopulateLevelSelectButtonContainer();
};

class CampaignStageCellLayout : public BaseCellLayout<CampaignStageCell, CampaignStageCellData> {
  BOOST_DESCRIBE_CLASS(CampaignStageCellLayout, (BaseCellLayout), (), (), ())
};
