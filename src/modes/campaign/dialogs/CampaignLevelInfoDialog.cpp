/*
 * Shows the best score and rank of one level and starts play. Populate fills the texts, stars and
 * lives, and remembers whether the level list should come back. That flag links the two ways out:
 * a plain close reopens the list in OnClosed, while OnPlayClick clears it before it closes the
 * dialogs and loads the level screen.
 */
#include "modes/campaign/dialogs/CampaignLevelInfoDialog.h"

#include "economy/energy/views/EnergyCell.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "modes/campaign/dialogs/CampaignLevelSelectDialog.h"
#include "modes/campaign/progress/CampaignManager.h"
#include "modes/campaign/progress/CampaignProgressManager.h"
#include "ui/root/ViewManager.h"

class CampaignLevelScreen;

REGISTER_TYPE(CampaignLevelInfoDialog)

void CampaignLevelInfoDialog::Populate(const std::string& worldName, int stageIndex, int levelIndex,
                                       bool showLevelSelectDialogOnClose) {
  m_showLevelSelectDialogOnClose = showLevelSelectDialogOnClose;
  const CampaignProgressManager& progress = CampaignProgressManager::instance();
  SetText(levelNameText, progress.LocalizeLevel(worldName, stageIndex, levelIndex));
  SetText(highScoreText,
          CampaignViews::LocalizeScore("HighScoreLabel",
                                       progress.GetHighScoreForLevel(worldName, stageIndex, levelIndex)));
  CampaignViews::ShowRank(stars, progress.GetEarnedRankForLevel(worldName, stageIndex, levelIndex));
  CampaignViews::ShowLives(energyCell);
}

void CampaignLevelInfoDialog::OnPlayClick() {
  // Without a life the dialog is not closed here, and the flag stays as it was.
  if (!CampaignViews::RequireLife(ClassName(*this))) return;
  m_showLevelSelectDialogOnClose = false;  // it would lie over the level

  ViewManager& views = ViewManager::instance();
  views.CloseAllDialogs(/*escapeKeyForceClose=*/false);
  // No level is passed on, and this dialog keeps none: it must have been selected in
  // CampaignManager beforehand, as CampaignLevelSelectCell::OnClick does.
  views.LoadScreen<CampaignLevelScreen>(nullptr, /*playTransition=*/true, /*showTransitionElements=*/false);
}

void CampaignLevelInfoDialog::OnClosed() {
  BaseDialog::OnClosed();
  if (!m_showLevelSelectDialogOnClose) return;
  // The list reopens on the selected world, not on the worldName given to Populate, which is not
  // kept.
  if (auto* list = ViewManager::instance().StackDialog<CampaignLevelSelectDialog>(/*hideCurrentDialog=*/true))
    list->Populate(CampaignManager::instance().selectedWorldName());
}
