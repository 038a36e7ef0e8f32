/*
 * Lists the stages of a world and scrolls to the furthest one the player has unlocked. Populate
 * selects the world, sets the title and starts PopulateRoutine on the layout. The routine builds a
 * data object per stage, waits for the cells and only then scrolls, since it needs the finished
 * cell to scroll to.
 */
#include "modes/campaign/dialogs/CampaignLevelSelectDialog.h"

#include "engine/core/Describe.h"
#include "engine/widgets/ScrollView.h"
#include "foundation/scene/UIUtil.h"
#include "modes/campaign/dialogs/CampaignStageCell.h"
#include "modes/campaign/progress/CampaignManager.h"
#include "modes/campaign/progress/CampaignProgressManager.h"

REGISTER_TYPE(CampaignLevelSelectDialog)

void CampaignLevelSelectDialog::Populate(const std::string& worldName) {
  CampaignManager::instance().SelectWorld(worldName);  // a tap on a level selects only within the world
  SetTitleText(CampaignProgressManager::instance().LocalizeWorld(worldName));
  if (stageCellLayout)
    stageCellLayout->StartPopulation(Owner(), [this, worldName] { return PopulateRoutine(worldName); });
}

// The name is taken by value because the coroutine still reads it after the co_await, when a
// caller's string may be gone.
Routine CampaignLevelSelectDialog::PopulateRoutine(std::string worldName) {
  const CampaignProgressManager& progress = CampaignProgressManager::instance();
  const auto world = progress.GetWorldConfig(worldName);
  CampaignStageCellLayout::CellDatas stages;
  // Without a config for the world the list stays empty.
  for (int index = 0; world && index < world->GetStageCount(); ++index)
    stages.push_back(std::make_shared<CampaignStageCellData>(world->name, index));
  co_await stageCellLayout->PopulateCellsRoutine(stages);

  const CampaignStageCell* reached =
      stageCellLayout->GetCell(progress.GetHighestUnlockedStageIndex(worldName));
  // No cell for that stage, or no scroll view, means no scrolling.
  if (reached && stageCellScrollRect)
    UIUtil::SnapToChildVertical(stageCellScrollRect, reached->Owner(), /*forceUpdateCanvases=*/true,
                                /*centerChild=*/true);
}
