/*
 * Draws one level's button and opens that level's info dialog when tapped. Populate reads the
 * number, rank and unlocked state from CampaignProgressManager. OnClick records the level in
 * CampaignManager first and then hands the same indices to the dialog, so what is shown and what
 * is selected agree.
 */
#include "modes/campaign/dialogs/CampaignLevelSelectCell.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/text/StringUtil.h"
#include "modes/campaign/dialogs/CampaignLevelInfoDialog.h"
#include "modes/campaign/progress/CampaignManager.h"
#include "modes/campaign/progress/CampaignProgressManager.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(CampaignLevelSelectCell)
REGISTER_TYPE(CampaignLevelSelectCellLayout)

void CampaignLevelSelectCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  const CampaignProgressManager& progress = CampaignProgressManager::instance();
  const auto& [world, stage, level] = std::tie(data->worldName, data->stageIndex, data->levelIndex);
  m_isUnlocked = progress.IsLevelUnlocked(world, stage, level);

  SetText(levelNumber, Quorvane::StringUtil::FormatInt(progress.GetLevelNumber(world, stage, level)));
  CampaignViews::ShowRank(stars, progress.GetEarnedRankForLevel(world, stage, level));
  // Number and stars are already set, so a cell without a button still shows them.
  if (!levelButton) return;
  // This is what keeps a locked level closed: OnClick makes no test of its own.
  levelButton->SetInteractable(m_isUnlocked);
  SetColor(Ref<Image>(levelButton->GetComponent<Image>()), m_isUnlocked ? unlockedColor : lockedColor);
}

void CampaignLevelSelectCell::OnClick() {
  CampaignManager& campaign = CampaignManager::instance();
  campaign.SelectLevel(data->stageIndex, data->levelIndex);
  if (auto* dialog = ViewManager::instance().StackDialog<CampaignLevelInfoDialog>(/*hideCurrentDialog=*/true))
    dialog->Populate(campaign.selectedWorldName(), data->stageIndex, data->levelIndex,
                     /*showLevelSelectDialogOnClose=*/false);
}
