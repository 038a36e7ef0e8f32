#include "ui/home/FeatureMenuCellLayout.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(FeatureMenuCellLayout)

const Template<BaseFeatureMenuCell>* FeatureMenuCellLayout::FindCellTemplate(
    const std::string& cellType) const {
  if (cellType == DAILY_CHALLENGE_CELL) return &dailyChallengeFeatureMenuCellTemplate;
  if (cellType == BLITZ_CELL) return &blitzFeatureMenuCellTemplate;
  if (cellType == CAMPAIGN_CELL) return &campaignFeatureMenuCellTemplate;
  if (cellType == USER_EVENT_CELL) return &userEventFeatureCellTemplate;
  return nullptr;
}

bool FeatureMenuCellLayout::HasCellTemplate(const std::string& cellType) const {
  const auto* found = FindCellTemplate(cellType);
  return found && *found;
}

const Template<BaseFeatureMenuCell>& FeatureMenuCellLayout::GetCellTemplate(
    const FeatureMenuCellData& cellData) const {
  if (const auto* found = FindCellTemplate(cellData.cellType)) return *found;
  Log::Warning(cellData.cellType.empty()
                   ? "Cannot get cell template; cellData.cellType is null"
                   : "Cannot get cell template; type; template not found " + cellData.cellType + ".",
               this);
  static const Template<BaseFeatureMenuCell> none;
  return none;
}
