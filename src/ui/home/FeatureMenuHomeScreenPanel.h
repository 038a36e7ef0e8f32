/*
 * Declares the home page with a card for each game mode, the button that turns to it and the badge
 * that shows its count. Button and badge name the page by its class, and the home screen finds it
 * by that type.
 */
#pragma once

#include "foundation/time/Pace.h"
#include "ui/home/BaseHomeScreenPanel.h"
#include "ui/home/BaseHomeScreenPanelFeatureBadge.h"
#include "ui/home/BaseHomeScreenPanelFeatureButton.h"

class FeatureMenuCellLayout;

/// The other ways to play, a card for each.
class FeatureMenuHomeScreenPanel : public BaseHomeScreenPanel {
 public:
  static constexpr float REFRESH_INTERVAL = 1;  ///< seconds of game time

  Ref<FeatureMenuCellLayout> featureMenuCellLayout;

  Routine Populate(int index) override;
  // Sums the cards' own counts; 0 without a layout.
  int GetBadgeCount() const override;
  void RefreshFeatureMenuCells();

  void OnCreate() override;
  void OnFrame() override;
  void BannerAdDisplayed() override { LowerScrollViewForBanner(); }

  BOOST_DESCRIBE_CLASS(FeatureMenuHomeScreenPanel, (BaseHomeScreenPanel), (featureMenuCellLayout), (), ())

 private:
  void PopulateFeatureMenuCells();
  // Answers the swap of the event schedule: despite the name it fills or adds the event's card and
  // removes nothing.
  void OnEventExpire();

  // Lets OnFrame pass on a refresh at this interval instead of at each frame.
  Pace m_pace{REFRESH_INTERVAL};
};

class FeatureMenuHomeScreenPanelFeatureButton : public BaseHomeScreenPanelFeatureButton {
 public:
  const Type* GetPanelType() const override { return &TypeOf<FeatureMenuHomeScreenPanel>(); }

  BOOST_DESCRIBE_CLASS(FeatureMenuHomeScreenPanelFeatureButton, (BaseHomeScreenPanelFeatureButton), (), (),
                       ())
};

// The base class does the looking up and counting; this only fixes the page's type.
class FeatureMenuHomeScreenPanelFeatureBadge
    : public BaseHomeScreenPanelFeatureBadge<FeatureMenuHomeScreenPanel> {
  BOOST_DESCRIBE_CLASS(FeatureMenuHomeScreenPanelFeatureBadge, (BaseHomeScreenPanelFeatureBadge), (), (), ())
};
