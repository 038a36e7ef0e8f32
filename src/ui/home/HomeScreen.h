#pragma once

#include <vector>

#include "engine/scene/Template.h"
#include "ui/root/BaseScreen.h"

class BaseHomeScreenPanel;
class FeatureButtonsPanel;
class HomeScreenPanelGroup;
class IconAndLabelBehaviour;
class ProgressBarBehaviour;
class ResourceCellLayout;

/// Where the game begins and every mode ends: a row of pages between the player's purse and a bar with a
/// button for each page.
class HomeScreen : public BaseScreen {
 public:
  struct ScreenData : IScreenData {
    explicit ScreenData(const Type* panelType = nullptr) : showPanelType(panelType) {}

    const Type* showPanelType;  ///< the page to begin with; none for the main page
  };

  Ref<ResourceCellLayout> premiumResourceCellLayout;
  Ref<SceneObject> progressBarPanel;  ///< until the progression is complete
  Ref<Label> totalMarksText;          ///< all marks so far, in which locks count
  Ref<Label> amountToNextStageText;
  Ref<ProgressBarBehaviour> nextStageProgressBar;
  Ref<Image> progressBarIcon;
  Ref<IconAndLabelBehaviour> totalLeaguePointsPanel;  ///< from then on
  Ref<HomeScreenPanelGroup> homeScreenPanelGroup;
  std::vector<Template<BaseHomeScreenPanel>> homeScreenPanelTemplates;  ///< from left to right
  Ref<FeatureButtonsPanel> navigationButtonsPanel;

  static HomeScreen* GetActive();  ///< null while another screen shows

  Routine Populate(std::shared_ptr<IScreenData> data) override;

  void ShowPanel(const Type* panelType, bool animate);
  void ScrollToRightPanel(bool swiped);
  void ScrollToLeftPanel(bool swiped);
  BaseHomeScreenPanel* GetPanel(const Type& panelType) const;
  template <class T>
  T* GetPanel() const {
    return static_cast<T*>(GetPanel(TypeOf<T>()));
  }

  void BannerAdDisplayed() override;

  BOOST_DESCRIBE_CLASS(HomeScreen, (BaseScreen),
                       (premiumResourceCellLayout, progressBarPanel, totalMarksText, amountToNextStageText,
                        nextStageProgressBar, progressBarIcon, totalLeaguePointsPanel, homeScreenPanelGroup,
                        homeScreenPanelTemplates, navigationButtonsPanel),
                       (), ())

 private:
  void PopulatePremiumCell();
  Routine PopulatePanels(const Type* firstPanelType);
  void LinkNavigationButtons();
  Routine PrepareWhatComesNext();
  void PopulateStageProgress();
  void PopulateLeaguePoints();
  void OnPremiumResourceCellClick();
};
