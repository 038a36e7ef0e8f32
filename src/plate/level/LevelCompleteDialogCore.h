#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "save/analytics/AnalyticsEvent.h"
#include "ui/dialogs/BaseDialog.h"
#include "ui/dialogs/IBlockForceEscapableDialog.h"
#include "ui/widgets/IToastStand.h"

class IReward;
class ProgressBarBehaviour;
class RewardCellLayout;

/// What a mode tells its level-complete dialog. Each mode adds its own.
struct LevelCompleteOptions {
  virtual ~LevelCompleteOptions() = default;

  std::vector<std::shared_ptr<IReward>> appliedRewards;  ///< the player has them already
  int filledChestAmount = 0;  ///< what the chest asked for that they came from; 0 for none
  Quorvane::AnalyticsContext bonusAnalyticsContext;
  std::string bonusAnalyticsType;
  std::string bonusRewardVideoName;  ///< of the video that gives the rewards once more; empty for none
  std::function<void(bool watchedBonusVideo)> nextLevelCallback;
};

/// The dialog of a won level. It lets the mode show its progress, shows the chest and the rewards, and then
/// offers either a video that doubles them or the ways on. A tap anywhere brings all that is only shown to
/// its end. It closes only through its buttons, of which the first one that is pressed counts.
///
/// Modes derive from BaseLevelCompleteDialog, and their templates from "LevelCompleteDialog".
class LevelCompleteDialogCore : public BaseDialog, public IBlockForceEscapableDialog, public IToastStand {
 public:
  static constexpr float CENTER_TWEEN_DURATION = 0.5f;  ///< seconds
  static constexpr float CENTER_TWEEN_DISTANCE = 1500;

  float backgroundAnimationWait = 0;  ///< seconds before anything else happens
  Ref<SceneObject> rewardsContainer;
  Ref<RewardCellLayout> rewardCellLayout;
  Ref<SceneObject> rewardsChestContainer;
  Ref<ProgressBarBehaviour> rewardChestProgressBar;
  Ref<SceneObject> continueButtonsContainer;
  Ref<Button> nextLevelButton, homeButton;
  Ref<SceneObject> adButtonsContainer;

  LevelCompleteDialogCore() { forceClose = true; }

  void OnNextLevelButtonClick();
  void OnSkipAdButtonClick();
  void OnWatchAdButtonClick();
  virtual void OnHomeButtonClick();
  void Hurry();  ///< the player has seen enough of what is being shown

  /// Once all has been shown, and only the ways on are left.
  bool WelcomesToasts() const override {
    return !IsClosing() && continueButtonsContainer && continueButtonsContainer->IsActive();
  }

  void OnTap(const PointerEvent&) override { Hurry(); }
  void OnBackgroundPanelClick() override { Hurry(); }
  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(LevelCompleteDialogCore, (BaseDialog),
                       (backgroundAnimationWait, rewardsContainer, rewardCellLayout, rewardsChestContainer,
                        rewardChestProgressBar, continueButtonsContainer, nextLevelButton, homeButton,
                        adButtonsContainer, OnNextLevelButtonClick, OnSkipAdButtonClick, OnWatchAdButtonClick,
                        OnHomeButtonClick),
                       (), ())

 protected:
  enum class FunnelStep { ViewedWinScreen, PressedNextLevelButton, Pressed2XRewards };

  /// Runs it on `host`, so that it goes on while another dialog hides this one, and ends it with this dialog.
  void StartPresentation(const Component& host, Routine presentation);
  Routine Present(std::shared_ptr<LevelCompleteOptions> options);
  const LevelCompleteOptions* options() const { return m_options.get(); }

  virtual bool GetShowHomeButton() const { return true; }
  virtual bool GetShowNextLevelButton() const { return true; }
  virtual Routine AnimateProgress() { return {}; }  ///< the mode's own, before the rewards
  virtual Routine AnimateRewardProgress();          ///< the bar of the chest
  virtual void OnAdWatchRewardsApplied();           ///< after the video, also one that gave nothing
  virtual void TrackFunnelStep(FunnelStep step) {}

  bool IsHurried() const { return m_isHurried; }
  void TakeTime() { m_isHurried = false; }  ///< what follows wants a tap of its own
  detail::Wait Pause(float seconds) const;  ///< of game time, unless the player is in a hurry
  void RunBar(ProgressBarBehaviour& bar, float value) const;

  /// What the chest on the bar asks for; none where there are no chests.
  static std::optional<int> GetChestRequirement(const LevelCompleteOptions* options);

  /// These slide a part out to the left, and in from the right.
  void TweenOutCenterRectTransform(const Ref<SceneObject>& rect, std::function<void()> onComplete = {});
  void TweenInCenterRectTransform(const Ref<SceneObject>& rect, std::function<void()> onComplete = {});

 private:
  void SlideTo(SceneObject& part, Vector2 position, std::function<void()> onComplete);
  Routine AnimateAppliedRewards();
  Routine AwaitRewardSetReveal();
  bool RefreshChestRequirement();
  bool HasAppliedRewards() const;
  bool CanOfferBonus() const;
  void ShowContinueButtons();
  void OnAdWatchCompleted(bool success);
  Routine AnimateBonus();
  void CloseAndLoadNextLevel();

  std::shared_ptr<LevelCompleteOptions> m_options;
  RoutineHandle m_presentation;
  bool m_showHomeButton = false, m_showNextLevelButton = false;
  bool m_adWatchWait = false;  // the video is on offer, or playing
  bool m_adWatchSuccess = false;
  bool m_isHurried = false;
  std::vector<Tween> m_slides;
};
