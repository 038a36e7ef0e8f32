#pragma once

#include "ui/dialogs/BaseDialog.h"

class ProgressBarBehaviour;

/// Tells how far it is to the next reward chest. A chest opens by itself, with the win that fills it.
class RewardChestDialog : public BaseDialog {
 public:
  Ref<Label> infoText;
  Ref<Image> iconImage;
  Ref<ProgressBarBehaviour> progressBar;

  void Populate();
  static std::shared_ptr<Sprite> LoadChestIcon();

  BOOST_DESCRIBE_CLASS(RewardChestDialog, (BaseDialog), (infoText, iconImage, progressBar), (), ())

 private:
  std::string GetInfoText(int remaining) const;
};
