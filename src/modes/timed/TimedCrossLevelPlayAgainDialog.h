#pragma once

#include <functional>
#include <memory>

#include "ui/dialogs/BaseDialog.h"

class ResourceCost;

/// Offers another run for its price.
class TimedCrossLevelPlayAgainDialog : public BaseDialog {
 public:
  /// Once the dialog has closed, exactly one of the last two runs: `onHome` unless the player chose to play.
  struct Callbacks {
    std::function<void()> onInfo, onPlay, onHome;
  };

  Ref<Label> infoText, requirementsText, costToPlayText;
  Ref<Button> infoButton, playButton;
  Ref<Image> canPlayIconImage, cannotPlayIconImage;

  void Populate(const std::shared_ptr<ResourceCost>& resourceCost, Callbacks callbacks);

  void OnInfoButtonClick();
  void OnPlayButtonClick();
  void OnHomeButtonClick();

  BOOST_DESCRIBE_CLASS(TimedCrossLevelPlayAgainDialog, (BaseDialog),
                       (infoText, requirementsText, costToPlayText, infoButton, playButton, canPlayIconImage,
                        cannotPlayIconImage, OnInfoButtonClick, OnPlayButtonClick, OnHomeButtonClick),
                       (), ())

 private:
  Callbacks m_callbacks;
};
