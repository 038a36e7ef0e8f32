/*
 * Picks a card's template by comparing the data's cellType with the four names the layout knows.
 */
#include "ui/home/FeatureMenuCellLayout.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(FeatureMenuCellLayout)

const Template<BaseFeatureMenuCell>& FeatureMenuCellLayout::GetCellTemplate(
    const FeatureMenuCellData& cellData) const {
  const std::string& type = cellData.cellType;
  if (type == DAILY_CHALLENGE_CELL) return dailyChallengeFeatureMenuCellTemplate;
  if (type == BLITZ_CELL) return blitzFeatureMenuCellTemplate;
  if (type == CAMPAIGN_CELL) return campaignFeatureMenuCellTemplate;
  if (type == USER_EVENT_CELL) return userEventFeatureCellTemplate;

  Log::Warning(type.empty() ? "Cannot get cell template; cellData.cellType is null"
                            : "Cannot get cell template; type; template not found " + type + ".",
               this);
  // The method returns a reference, so the empty template has to outlive the call; a static one
  // does, and failed look-ups share it.
  static const Template<BaseFeatureMenuCell> none;
  return none;
}
