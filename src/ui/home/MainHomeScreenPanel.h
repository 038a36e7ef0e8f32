#pragma once

#include "foundation/time/Pace.h"
#include "ui/home/BaseHomeScreenPanel.h"
#include "ui/home/BaseHomeScreenPanelFeatureBadge.h"
#include "ui/home/BaseHomeScreenPanelFeatureButton.h"

class FeatureButtonsPanel;
class HomeScreenScene;
class ProgressBarBehaviour;
class ShopInterstitialFeatureButton;
struct StageProgress;

/// The player's place in the story, and the way into the next level. When a new stage is reached, its comic
/// takes the place of all buttons and leads straight into that level.
class MainHomeScreenPanel : public BaseHomeScreenPanel {
 public:
  static constexpr float SHOP_INTERSTITIAL_DELAY_TIME = 1.22f;  ///< seconds of game time, like the next
  static constexpr float UPDATE_INTERVAL = 1;

  Ref<Label> worldNameText, stageNameText;
  Ref<ProgressBarBehaviour> stageProgressBar;
  Ref<SceneObject> sceneContainer;
  Ref<SceneObject> clickRect;  ///< takes the taps during a comic
  Ref<FeatureButtonsPanel> leftFeatureButtonsPanel, rightFeatureButtonsPanel;
  Ref<BaseFeatureButton> crossFeatureButton;
  Ref<Label> crossFeatureButtonText;
  Ref<BaseFeatureButton> leagueFeatureButton, adHocAdRewardWatchButton, mapFeatureButton,
      trophiesFeatureButton;
  Ref<ShopInterstitialFeatureButton> shopInterstitialFeatureButton;

  Routine Populate(int index) override;
  void OnHide() override;
  int GetBadgeCount() const override;
  HomeScreenScene* currentScene() const { return m_currentScene.get(); }
  static MainHomeScreenPanel* GetActive();  ///< null while another page or screen is shown
  static bool IsFreeForOffers();            ///< shown, with no dialog, transition or comic over it

  void OnClick();
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(MainHomeScreenPanel, (BaseHomeScreenPanel),
                       (worldNameText, stageNameText, stageProgressBar, sceneContainer, clickRect,
                        leftFeatureButtonsPanel, rightFeatureButtonsPanel, crossFeatureButton,
                        crossFeatureButtonText, leagueFeatureButton, adHocAdRewardWatchButton,
                        shopInterstitialFeatureButton, mapFeatureButton, trophiesFeatureButton, OnClick),
                       (), ())

 private:
  void PopulateProgress(const StageProgress& progress);
  void PopulateScene(int worldIndex, int sceneIndex);
  void PopulatePlayButtons();
  void PopulateSideButtons();

  void PlayStageAnimation(const StageProgress& progress, bool revealStage);
  void BeginStageReveal();
  Routine NameStageWithItsComic();
  void ContinueStageReveal();
  void ForgetReveal();
  bool IsRevealing() const;
  void RestartRevealTextTimer();
  Routine TimeRevealText();

  void PopulateShopOffer();
  Routine TryShowInterstitialDialog();
  void UpdateAdHocRewardButton();
  bool CanDisplayAdHocRewardButton() const;

  Ref<HomeScreenScene> m_currentScene;
  RoutineHandle m_revealContinueTextRoutine;
  Pace m_pace{UPDATE_INTERVAL};
};

class MainHomeScreenPanelFeatureButton : public BaseHomeScreenPanelFeatureButton {
 public:
  const Type* GetPanelType() const override { return &TypeOf<MainHomeScreenPanel>(); }

  BOOST_DESCRIBE_CLASS(MainHomeScreenPanelFeatureButton, (BaseHomeScreenPanelFeatureButton), (), (), ())
};

class MainHomeScreenPanelFeatureBadge : public BaseHomeScreenPanelFeatureBadge<MainHomeScreenPanel> {
  BOOST_DESCRIBE_CLASS(MainHomeScreenPanelFeatureBadge, (BaseHomeScreenPanelFeatureBadge), (), (), ())
};
