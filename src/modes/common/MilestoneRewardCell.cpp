/*
 * Turns the map of milestones into cells, lowest level first because std::map sorts by key, and
 * marks those that the player has reached.
 */
#include "modes/common/MilestoneRewardCell.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"

REGISTER_TYPE(MilestoneRewardCell)
REGISTER_TYPE(MilestoneRewardsCellLayout)

void MilestoneRewardCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  SetText(levelText, GetId());
  // A cell without data shows no mark.
  SetActive(completedIcon, data && data->milestoneCompleted);
}

void MilestoneRewardsCellLayout::PopulateMilestones(const MilestoneRewards& milestoneRewards,
                                                    int reachedLevel) {
  if (milestoneRewards.empty()) return Log::Warning("Cannot populate; milestoneRewards is not set", this);

  CellDatas milestones;
  // The reached level itself counts: at 10, the milestones 5 and 10 are completed and 15 is not.
  for (const auto& [level, rewards] : milestoneRewards)
    milestones.push_back(std::make_shared<MilestoneRewardCellData>(level, reachedLevel >= level));
  PopulateCells(milestones);
}
