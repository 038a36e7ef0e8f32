/*
 * Describes a level's cell and the data that names its level by world, stage and level index.
 * CampaignStageCell makes one data object per level and hands the list to the layout, whose cells
 * look up number, stars and lock through those three values.
 */
#pragma once

#include <string>

#include "modes/campaign/dialogs/CampaignViews.h"
#include "ui/cells/BaseCellLayout.h"

class Button;

struct CampaignLevelSelectCellData : ICellData {
  CampaignLevelSelectCellData(std::string worldName, int stageIndex, int levelIndex)
      : worldName(std::move(worldName)), stageIndex(stageIndex), levelIndex(levelIndex) {}
  // Unique only within one stage: the first level of every stage has the ID "0".
  std::string GetId() const override { return std::to_string(levelIndex); }

  std::string worldName;
  int stageIndex, levelIndex;
};

/// A level's button, with the stars earned in it.
class CampaignLevelSelectCell : public BaseCell<CampaignLevelSelectCellData> {
 public:
  using CellData = CampaignLevelSelectCellData;

  Ref<Label> levelNumber;
  Ref<Button> levelButton;
  Color unlockedColor, lockedColor;
  CampaignViews::Stars stars;

  void Populate(std::shared_ptr<CellData> cellData) override;
  bool isUnlocked() const { return m_isUnlocked; }
  void OnClick();

  BOOST_DESCRIBE_CLASS(CampaignLevelSelectCell, (BaseCell),
                       (levelNumber, levelButton, unlockedColor, lockedColor, stars, OnClick), (), ())

 private:
  // As of the last Populate; progress made later shows only after another one.
  bool m_isUnlocked = false;
};

class CampaignLevelSelectCellLayout
    : public BaseCellLayout<CampaignLevelSelectCell, CampaignLevelSelectCellData> {
  BOOST_DESCRIBE_CLASS(CampaignLevelSelectCellLayout, (BaseCellLayout), (), (), ())
};
