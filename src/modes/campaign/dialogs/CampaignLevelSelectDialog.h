#pragma once

#include <string>

#include "ui/dialogs/BaseDialog.h"

class CampaignStageCellLayout;

/// The stages of a world, with a button for each level.
class CampaignLevelSelectDialog : public BaseDialog {
 public:
  Ref<ScrollView> stageCellScrollRect;
  Ref<CampaignStageCellLayout> stageCellLayout;

  void Populate(const std::string& worldName);  ///< which becomes the selected world

  BOOST_DESCRIBE_CLASS(CampaignLevelSelectDialog, (BaseDialog), (stageCellScrollRect, stageCellLayout), (),
                       ())

 private:
  Routine PopulateRoutine(std::string worldName);
};
