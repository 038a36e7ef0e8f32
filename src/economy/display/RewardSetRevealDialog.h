#pragma once

#include <functional>
#include <string>

#include "economy/rewards/IReward.h"
#include "engine/core/Value.h"
#include "ui/dialogs/BaseDialog.h"
#include "ui/dialogs/IBlockForceEscapableDialog.h"

class RewardWithProgressCellLayout;

/// A chest opens, and shows what the player has already got out of it.
class RewardSetRevealDialog : public BaseDialog, public IBlockForceEscapableDialog {
 public:
  struct Options {
    std::string revealTemplateNameKey;  ///< of the chest, whose animation says when it is open
    Rewards appliedRewards;
    std::function<void()> onContinueEvent;
    std::function<void(RewardSetRevealDialog&, bool success)> onAdWatchCompleted;
    bool allowAdWatch = false;  ///< the video is offered whenever there is one
    std::string headerText, continueText, watchAdText;
    std::string bonusRewardVideoName;
    std::string bonusAnalyticsType;  ///< this and the context are kept for the caller
    ValueMap bonusAnalyticsContext;
  };

  static constexpr float CLOSE_MAX_HOLD = 8;  ///< real seconds after which it can be closed, open or not

  Ref<SceneObject> chestPanel;
  Ref<RewardWithProgressCellLayout> rewardCellLayout;
  Ref<Image> flashImage;
  Ref<SceneObject> header, footer;
  Ref<Label> headerText, footerText, watchAdText;
  Ref<Button> watchAdButton;
  Options options;  ///< what it was filled from

  void Populate(Options newOptions);
  void AddRewards(const Rewards& newRewards);

  void OnCreate() override;
  void OnFrame() override;
  void OnCloseButtonClick() override;
  void OnBackgroundPanelClick() override;
  void OnWatchAdButtonClick();

  BOOST_DESCRIBE_CLASS(RewardSetRevealDialog, (BaseDialog),
                       (chestPanel, rewardCellLayout, flashImage, header, footer, headerText, footerText,
                        watchAdText, watchAdButton, OnWatchAdButtonClick),
                       (), ())

 private:
  bool TryPlaceChest();
  void Flash();
  void ShowResults();
  void AllowClosing();
  void PopulateRewards();
  void OnAdWatchCompleted(bool success);
  static void RevealAgain(Options shown);

  double m_startTime = 0;  ///< real time
};
