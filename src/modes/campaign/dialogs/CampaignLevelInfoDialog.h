#pragma once

#include <string>

#include "modes/campaign/dialogs/CampaignViews.h"
#include "ui/dialogs/BaseDialog.h"

/// The player's best in a level, and the way into the selected one.
class CampaignLevelInfoDialog : public BaseDialog {
 public:
  Ref<Label> levelNameText, highScoreText;
  CampaignViews::Stars stars;
  Ref<EnergyCell> energyCell;

  void Populate(const std::string& worldName, int stageIndex, int levelIndex,
                bool showLevelSelectDialogOnClose);

  void OnPlayClick();  ///< needs a life, but spends none
  void OnClosed() override;

  BOOST_DESCRIBE_CLASS(CampaignLevelInfoDialog, (BaseDialog),
                       (levelNameText, highScoreText, stars, energyCell, OnPlayClick), (), ())

 private:
  bool m_showLevelSelectDialogOnClose = false;
};
