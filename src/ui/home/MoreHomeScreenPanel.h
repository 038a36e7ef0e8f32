/*
 * Declares one page of the home screen with its buttons and the handlers that answer them, and two
 * small classes that point to it. The controls and click handlers are public and listed for
 * Boost.Describe, so code can reach them by name at run time. The refresh methods and the private
 * helpers are not in that list and can only be called from C++. The feature button and the feature
 * badge are each tied to the page by its type, not by an instance, and the button also serves as a
 * target for doobers.
 */
#pragma once

#include <string>
#include <vector>

#include "foundation/time/RefreshClock.h"
#include "ui/home/BaseHomeScreenPanel.h"
#include "ui/home/BaseHomeScreenPanelFeatureBadge.h"
#include "ui/home/BaseHomeScreenPanelFeatureButton.h"
#include "ui/widgets/IDooberTarget.h"

// Declaring the name is enough, as the class appears below only as a reference parameter.
class IAPPurchase;

/// All that is not play: settings, help, news, the account and the save, and the developers' tools.
class MoreHomeScreenPanel : public BaseHomeScreenPanel {
 public:
  static constexpr int SECONDS_BETWEEN_SAVES = 10;

  Ref<Button> dailyRewardsButton, forumsButton, gameHelpButton, gameNewsButton, inventoryButton,
      languageSelectButton, saveButton;
  Ref<Label> saveButtonText;
  Ref<Button> trophiesButton, androidGameCenterButton, gameCenterAchievementsButton, iosGameCenterButton;
  Ref<Button> harbindaButton, iOSRestorePurchaseButton;
  Ref<Label> harbindaButtonText;
  Ref<Button> crashFatalButton, crashNonFatalButton, debugButton, resetUserButton, statsButton,
      timeTravelButton, experimentButton;
  Ref<Label> timeTravelButtonText;

  Routine Populate(int index) override;
  int GetBadgeCount() const override;
  void RefreshSaveButton();
  void RefreshHarbindaButton();
  void RefreshTimeTravelButton();

  void OnStart() override;
  void OnFrame() override;
  // The inherited helper does the work; the page only decides that a banner should trigger it.
  void BannerAdDisplayed() override { LowerScrollViewForBanner(); }

  // --- for players
  void OnDailyRewardsButtonClick();
  void OnForumsButtonClick();
  void OnGameHelpButtonClick();
  void OnGameNewsClick();
  void OnInboxClick();
  void OnInventoryButtonClick();
  void OnLanguageSelectButtonClick();
  void OnLocalPrefsButtonClick();
  void OnTrophiesButtonClick();

  // --- the save and the accounts
  void OnSaveButtonClick();
  void OnGameCenterButtonClick();
  void OnGameCenterAchievementsButtonClick();
  void OnHarbindaButtonClick();
  void OnIOSRestorePurchaseClick();
  // Being static, it needs no panel and can run after this one is gone. Unlike the click handlers
  // it is not described below, so it cannot be looked up by name.
  static void OnISORestorationPurchaseSuccess(const IAPPurchase& purchase);

  // --- for developers
  void OnCrashFatalButtonClick();
  void OnCrashNonFatalButtonClick();
  void OnDebugButtonClick();
  void OnResetUserClick();
  void OnTimeTravelButtonClick();
  void OnStatsButtonClick();
  void OnExperimentButtonClick();

  // Boost.Describe takes the address of each member named here, so a rename made in only one place
  // does not compile. A new field or handler that is left out does compile, and is then missing
  // only for code that reads the description.
  BOOST_DESCRIBE_CLASS(
      MoreHomeScreenPanel, (BaseHomeScreenPanel),
      (dailyRewardsButton, forumsButton, gameHelpButton, gameNewsButton, inventoryButton,
       languageSelectButton, saveButton, saveButtonText, trophiesButton, androidGameCenterButton,
       gameCenterAchievementsButton, iosGameCenterButton, harbindaButton, harbindaButtonText,
       iOSRestorePurchaseButton, crashFatalButton, crashNonFatalButton, debugButton, resetUserButton,
       statsButton, timeTravelButton, experimentButton, timeTravelButtonText, OnDailyRewardsButtonClick,
       OnForumsButtonClick, OnGameHelpButtonClick, OnGameNewsClick, OnInboxClick, OnInventoryButtonClick,
       OnLanguageSelectButtonClick, OnLocalPrefsButtonClick, OnTrophiesButtonClick, OnSaveButtonClick,
       OnGameCenterButtonClick, OnGameCenterAchievementsButtonClick, OnHarbindaButtonClick,
       OnIOSRestorePurchaseClick, OnCrashFatalButtonClick, OnCrashNonFatalButtonClick, OnDebugButtonClick,
       OnResetUserClick, OnTimeTravelButtonClick, OnStatsButtonClick, OnExperimentButtonClick),
      (), ())

 private:
  void ShowAvailableButtons();
  // Text and permission come in one call, so a caller has to settle both together.
  void ShowSaveState(const std::string& text, bool canSave);
  void SignOutOfGameCenter();

  std::vector<Ref<BaseFeatureBadge>> m_featureBadges;
  RefreshClock m_refreshClock;
};

/// Items that the player is given fly here, where the inventory is.
class MoreHomeScreenPanelFeatureButton : public BaseHomeScreenPanelFeatureButton, public IDooberTarget {
 public:
  // Gives the type's description, so the button can tell where it leads without any panel
  // existing.
  const Type* GetPanelType() const override { return &TypeOf<MoreHomeScreenPanel>(); }
  SceneObject* TryGetDooberTarget(const std::string& dooberName) override;

  BOOST_DESCRIBE_CLASS(MoreHomeScreenPanelFeatureButton, (BaseHomeScreenPanelFeatureButton), (), (), ())
};

// All behaviour comes from the template with the panel as its argument; this class gives that
// instance a name of its own.
class MoreHomeScreenPanelFeatureBadge : public BaseHomeScreenPanelFeatureBadge<MoreHomeScreenPanel> {
  BOOST_DESCRIBE_CLASS(MoreHomeScreenPanelFeatureBadge, (BaseHomeScreenPanelFeatureBadge), (), (), ())
};
