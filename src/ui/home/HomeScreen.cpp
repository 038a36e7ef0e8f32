/*
 * Builds the home screen and passes page changes on to its panel group. Populate fills the premium
 * cell, the pages and then the progress displays, and starts a routine that prepares the next
 * screen and the pages' images once loading is over. The order within the pages matters: they must
 * exist before the navigation buttons are linked to them, and the links must stand before the
 * first page is shown, since a page lights its button when it comes into view.
 */
#include "ui/home/HomeScreen.h"

#include "content/assets/SpriteManager.h"
#include "crossword/level/ProgressionManager.h"
#include "economy/display/ResourceCell.h"
#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceName.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/device/SystemInfoHelper.h"
#include "foundation/startup/GameManager.h"
#include "foundation/text/StringUtil.h"
#include "save/analytics/AnalyticsHelper.h"
#include "shop/views/ShopHomeScreenPanel.h"
#include "ui/cells/IconAndLabelBehaviour.h"
#include "ui/features/FeatureButtonsPanel.h"
#include "ui/home/BaseHomeScreenPanel.h"
#include "ui/home/BaseHomeScreenPanelFeatureButton.h"
#include "ui/home/HomeScreenPanelGroup.h"
#include "ui/home/StageProgress.h"
#include "ui/root/CanvasPanel.h"
#include "ui/root/TransitionPanel.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(HomeScreen)

class CoreCrossLevelScreen;
class MainHomeScreenPanel;

HomeScreen* HomeScreen::GetActive() {
  // Gives null when the active screen is of another class or there is none, so callers have to
  // check.
  return dynamic_cast<HomeScreen*>(ViewManager::instance().activeScreen());
}

// --- set-up

Routine HomeScreen::Populate(std::shared_ptr<IScreenData> data) {
  // With no data, data of another class or no page type in it, the main page is the first one
  // shown.
  const auto* screenData = dynamic_cast<const ScreenData*>(data.get());
  const Type* firstPanelType = screenData ? screenData->showPanelType : nullptr;

  PopulatePremiumCell();
  co_await PopulatePanels(firstPanelType ? firstPanelType : &TypeOf<MainHomeScreenPanel>());
  PopulateStageProgress();
  PopulateLeaguePoints();
  // Started but not awaited, so Populate finishes without waiting for the loading screen to go.
  StartRoutine(PrepareWhatComesNext());
  co_await NextFrame();
}

void HomeScreen::PopulatePremiumCell() {
  if (premiumResourceCellLayout)
    premiumResourceCellLayout->PopulateCells({ResourceName::PREMIUM},
                                             [this](ResourceCell&) { OnPremiumResourceCellClick(); });
}

Routine HomeScreen::PopulatePanels(const Type* firstPanelType) {
  if (!homeScreenPanelGroup) {
    Log::Warning("Unable to load; panelGroup is null.", this);
    co_return;
  }
  co_await homeScreenPanelGroup->Populate(homeScreenPanelTemplates);
  LinkNavigationButtons();
  ShowPanel(firstPanelType, /*animate=*/false);
}

/// Once the player sees the home screen: the way to a level, then the other pages one after the other.
Routine HomeScreen::PrepareWhatComesNext() {
  auto& views = ViewManager::instance();
  co_await Until([&] { return GameManager::IsReady() && !views.loadingScreen(); });
  co_await NextFrame();
  if (const CanvasPanel* canvas = views.canvasPanel(); canvas && canvas->transitionPanel)
    canvas->transitionPanel->Prepare();
  co_await NextFrame();
  // The frames given up between these steps keep the preparations from all falling into one frame.
  views.PrepareScreen<CoreCrossLevelScreen>();

  if (!homeScreenPanelGroup) co_return;
  const auto pages = homeScreenPanelGroup->allPanels();
  for (const Ref<BaseHomeScreenPanel>& page : pages) {
    co_await NextFrame();
    co_await Until(Atlas::IsReady);
    // The page is checked after the waits, since it may have gone while the routine was paused.
    if (page) Image::PrepareAll(page->Owner());
  }
}

void HomeScreen::LinkNavigationButtons() {
  if (!navigationButtonsPanel) return Log::Warning("Unable to load; navigationButtonPanel is null.", this);
  // Inactive buttons are searched too, so one that is hidden for now still gets its page. The
  // group is used below without a check because PopulatePanels has made sure of it.
  for (auto* button :
       Owner().GetComponentsInChildren<BaseHomeScreenPanelFeatureButton>(/*includeInactive=*/true)) {
    // All buttons start out deselected and without animation; showing the first page then lights
    // the one that belongs to it.
    button->ToggleSelected(false, /*animate=*/false);
    button->ToggleInteractable(true);
    if (auto* panel = homeScreenPanelGroup->GetPanel(button->GetPanelType()))
      panel->SetNavigationButton(*button);
  }
  navigationButtonsPanel->Refresh();
}

void HomeScreen::PopulateStageProgress() {
  using Quorvane::StringUtil::FormatInt;
  const auto progress = StageProgress::OfPlayer();
  SetText(totalMarksText, FormatInt(ProgressionManager::instance().GetTotalMarks()));
  // With 40 marks of 100 required, the text reads 40/100.
  SetText(amountToNextStageText, FormatInt(progress.marks) + "/" + FormatInt(progress.marksRequired));
  SetSprite(progressBarIcon, StageProgress::LoadIcon());
  if (nextStageProgressBar) progress.ShowOn(*nextStageProgressBar);
}

void HomeScreen::PopulateLeaguePoints() {
  const bool isLeagueOpen = ProgressionManager::instance().IsLeagueOpen();
  // The stage's progress bar and the league points take turns: an open league hides the one and
  // shows the other.
  SetActive(progressBarPanel, !isLeagueOpen);
  if (!totalLeaguePointsPanel) return;
  totalLeaguePointsPanel->Owner().SetActive(isLeagueOpen);
  totalLeaguePointsPanel->SetLabelText(
      std::to_string(ResourceManager::instance().GetResourceAmount(ResourceName::LEAGUE_POINT)));
}

// --- the pages

void HomeScreen::ShowPanel(const Type* panelType, bool animate) {
  // Passes swiped as false, as the page is named outright here; without a group the call does
  // nothing.
  if (homeScreenPanelGroup) homeScreenPanelGroup->ShowPanel(panelType, animate, /*swiped=*/false);
}

void HomeScreen::ScrollToRightPanel(bool swiped) {
  if (homeScreenPanelGroup) homeScreenPanelGroup->ScrollToRightPanel(swiped);
}

void HomeScreen::ScrollToLeftPanel(bool swiped) {
  if (homeScreenPanelGroup) homeScreenPanelGroup->ScrollToLeftPanel(swiped);
}

BaseHomeScreenPanel* HomeScreen::GetPanel(const Type& panelType) const {
  return homeScreenPanelGroup ? homeScreenPanelGroup->GetPanel(&panelType) : nullptr;
}

void HomeScreen::OnPremiumResourceCellClick() {
  // Read before ShowPanel turns to the shop, so the event names the page on which the cell was
  // clicked.
  const std::string page = homeScreenPanelGroup ? homeScreenPanelGroup->GetActivePanelName() : "";
  Quorvane::AnalyticsHelper::TrackNavActionEvent("HomeScreen", "PremiumResourceCell", "", "clicked", page);
  ShowPanel(&TypeOf<ShopHomeScreenPanel>(), /*animate=*/true);
}

// --- the banner ad

void HomeScreen::BannerAdDisplayed() {
  // Raises the bottom of the whole screen, by 220 where IsIphone10 holds and by 75 elsewhere.
  m_bannerRoom.LiftBottom(Owner(), Quorvane::SystemInfoHelper::IsIphone10() ? 220 : 75);
}
