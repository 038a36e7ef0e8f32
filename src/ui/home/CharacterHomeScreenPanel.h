#pragma once

#include <optional>
#include <string>

#include "engine/core/Geometry.h"
#include "ui/features/FeatureLockPanel.h"
#include "ui/home/BaseHomeScreenPanel.h"
#include "ui/home/BaseHomeScreenPanelFeatureBadge.h"
#include "ui/home/BaseHomeScreenPanelFeatureButton.h"
#include "ui/widgets/IDooberTarget.h"

class CharacterCraftingRecipeCellLayout;
class ResourceCellLayout;

/// The friends, who trade materials for tickets, and the timed run that those pay for.
class CharacterHomeScreenPanel : public BaseHomeScreenPanel {
 public:
  Ref<Label> infoText;
  Ref<Button> infoButton, playButton;
  Ref<Image> playCostIconImage;
  Ref<Label> playCostText;
  Ref<BaseFeatureBadge> playButtonBadge;       ///< how many runs the player can pay for
  Ref<ResourceCellLayout> resourceCellLayout;  ///< what the recipes yield
  Ref<CharacterCraftingRecipeCellLayout> characterCraftingRecipeCellLayout;
  float showTutorialAfterUnlockWaitTime = 2;  ///< seconds of game time
  Ref<SceneObject> topPanel, scrollPanel;     ///< give way to a banner ad on phones with a notch

  Routine Populate(int index) override;
  void OnShow() override;
  void OnHide() override;
  int GetBadgeCount() const override;

  void OnPlayButtonClick();
  void OnInfoButtonClick();

  void OnCreate() override;
  void BannerAdDisplayed() override;

  BOOST_DESCRIBE_CLASS(CharacterHomeScreenPanel, (BaseHomeScreenPanel),
                       (infoText, infoButton, playButton, playCostIconImage, playCostText, playButtonBadge,
                        resourceCellLayout, characterCraftingRecipeCellLayout,
                        showTutorialAfterUnlockWaitTime, topPanel, scrollPanel, OnPlayButtonClick,
                        OnInfoButtonClick),
                       (), ())

 private:
  Routine PopulateRecipes();
  void RefreshPlayButton();
  void OnResourceAmountModified(const std::string& resourceName, int delta);
  void AskForTutorial();
  Routine WaitAndShowTutorial();

  RoutineHandle m_tutorialWait;
  bool m_isEnteringTimedCrossLevel = false;
};

class CharacterHomeScreenPanelFeatureLockPanel : public FeatureLockPanel {
 public:
  FeatureLockHelper::Config GetFeatureLockConfig() const override;

  BOOST_DESCRIBE_CLASS(CharacterHomeScreenPanelFeatureLockPanel, (FeatureLockPanel), (), (), ())
};

/// It catches the materials that fly while the page is still locked.
class CharacterHomeScreenPanelFeatureButton : public BaseHomeScreenPanelFeatureButton, public IDooberTarget {
 public:
  const Type* GetPanelType() const override { return &TypeOf<CharacterHomeScreenPanel>(); }
  void OnFeatureButtonClick() override;
  SceneObject* TryGetDooberTarget(const std::string& dooberName) override;

  BOOST_DESCRIBE_CLASS(CharacterHomeScreenPanelFeatureButton, (BaseHomeScreenPanelFeatureButton), (), (), ())
};

class CharacterHomeScreenPanelFeatureBadge
    : public BaseHomeScreenPanelFeatureBadge<CharacterHomeScreenPanel> {
  BOOST_DESCRIBE_CLASS(CharacterHomeScreenPanelFeatureBadge, (BaseHomeScreenPanelFeatureBadge), (), (), ())
};
