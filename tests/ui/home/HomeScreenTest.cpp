/*
 * Checks the home screen as a row of pages: turning them by tab and by swipe, the events and
 * analytics rows that follow, the fit of the page to the viewport, and what the screen shows of
 * the player's progress. The fixture starts a stage past the opening, so each test begins on the
 * main page. Pager() looks the page group up afresh on each call, because a load replaces the
 * screen and with it the group. Turning a page takes time, hence the wait of 1.5 seconds after a
 * tap or a swipe.
 */
#include "crossword/level/Progress.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/startup/GameManager.h"
#include "platform/LocalPublisher.h"
#include "services/ads/BannerAdsManager.h"
#include "stage/Expect.h"
#include "ui/cells/IconAndLabelBehaviour.h"
#include "ui/home/CharacterHomeScreenPanel.h"
#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/home/Home.h"
#include "ui/home/HomeScreenPanelGroup.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/home/MoreHomeScreenPanel.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/PointerGuidedNarratorTutorial.h"
#include "ui/tutorials/TutorialManager.h"

namespace {

class HomePages : public testing::Test {
 protected:
  explicit HomePages(DeviceProfile device = {}) : stage(std::move(device)) { Home::Start(stage); }

  static HomeScreenPanelGroup& Pager() { return *HomeScreen::GetActive()->homeScreenPanelGroup; }
  /// The active page fills the viewport, and its button alone is marked.
  static void ExpectInView(const std::string& page) {
    // A failed ASSERT leaves this helper alone, not the test that called it.
    ASSERT_EQ(Pager().GetActivePanelName(), page);
    const auto shown = Pager().activePanel()->Place().WorldCorners(),
               view = Pager().viewport->placement.WorldCorners();
    // Corners 0 and 2 lie diagonally opposite, so the two together fix both position and size.
    for (int corner : {0, 2}) EXPECT_LT((shown.corner[corner] - view.corner[corner]).Length(), 0.5f) << page;
    for (const auto& panel : Pager().allPanels())
      EXPECT_EQ(panel->navigationButton()->selectedBackground->IsActive(), panel == Pager().activePanel());
  }
  // Notes each event as a line of text, such as "loaded MoreHomeScreenPanel moving". The listeners
  // belong to the group that is active now, so this has to be called after the last load of the
  // screen.
  void Listen() {
    const auto note = [this](const char* what) {
      return [this, what](BaseHomeScreenPanel& panel, bool moving) {
        heard.push_back(what + panel.GetType().name + (moving ? " moving" : ""));
      };
    };
    HomeScreenPanelGroup::panelUnloadedEvent.Add(Pager(), note("unloaded "));
    HomeScreenPanelGroup::panelLoadedEvent.Add(Pager(), note("loaded "));
    HomeScreenPanelGroup::panelSnapComplete.Add(Pager(), note("settled "));
  }

  Stage stage;
  std::vector<std::string> heard;
};

TEST_F(HomePages, ATabTurnsToItsPageAndTellsOfItOnce) {
  ExpectInView("MainHomeScreenPanel");
  Listen();
  // The second tap falls on a page that is already being turned to, and must not add events of its
  // own.
  stage.Tap("MoreTab").Tap("MoreTab").Wait(1.5f);
  ExpectInView("MoreHomeScreenPanel");
  EXPECT_THAT(heard, testing::ElementsAre("unloaded MoreHomeScreenPanel", "loaded MoreHomeScreenPanel moving",
                                          "settled MoreHomeScreenPanel"));
  const Value row = LocalPublisher::instance().Events("nav_actions").back();
  EXPECT_EQ(row["result"].ToText(), "clicked");
  // The row names the page that the player leaves, not the one that was tapped for.
  EXPECT_EQ(row["nav_element_content"].ToText(), "MainHomeScreenPanel");
}

TEST_F(HomePages, ATabSinksUnderTheFinger) {
  stage.Wait(1);
  const Image& icon = *Pager().activePanel()->navigationButton()->iconImage;
  const float height = icon.Place().Position().y;
  stage.Press("Tabs/HomeTab");
  EXPECT_LT(icon.Place().Position().y, height);
  stage.Release();
  EXPECT_EQ(icon.Place().Position().y, height);
}

TEST_F(HomePages, SwipesTurnOnePageEachAsFarAsThereAreAnyAndPressNothing) {
  // From the main page two swipes reach the last one; the third finds no neighbour and has to
  // leave the page where it is.
  for (const char* page : {"FeatureMenuHomeScreenPanel", "MoreHomeScreenPanel", "MoreHomeScreenPanel"}) {
    stage.Drag(Vector2{750, 380}, {-200, 0}).Wait(1.5f);  // on the main page, across the play button
    ExpectInView(page);
  }
  // Begins on a button, so the missing dialog below shows that a drag does not count as a press.
  stage.Drag("SettingsButton", {150, 0}).Wait(1.5f);
  ExpectInView("FeatureMenuHomeScreenPanel");
  EXPECT_FALSE(ViewManager::instance().activeDialog());
  EXPECT_EQ(LocalPublisher::instance().Events("nav_actions").back()["result"].ToText(), "swiped");
}

TEST_F(HomePages, ThePageKeepsFillingTheViewWhenThatChanges) {
  Home::Open<FeatureMenuHomeScreenPanel>(stage);
  ExpectInView("FeatureMenuHomeScreenPanel");
  stage.Resize({1200, 1600});
  BannerAdsManager::bannerAdDisplayEvent();
  stage.Wait(0.1f);
  ExpectInView("FeatureMenuHomeScreenPanel");
  // The upper edge of the tabs meets the lower edge of the viewport, with neither gap nor overlap
  // once the banner takes its room.
  EXPECT_NEAR(stage.Find("Bar/Tabs").placement.WorldCorners().corner[1].y,
              Pager().viewport->placement.WorldCorners().corner[0].y, 0.01f);
}

TEST_F(HomePages, OfTwoPagesOfOneClassTheFirstIsFoundByIt) {
  // A copy, so the screen's own list stays as it is. The first template is added again at the end,
  // which gives two pages of one class.
  auto templates = HomeScreen::GetActive()->homeScreenPanelTemplates;
  templates.push_back(templates.front());
  Pager().StartRoutine(Pager().Populate(templates));
  stage.Wait(1);

  EXPECT_TRUE(HasLogged("Cannot add panel by type; panelType key is already set"));
  ASSERT_EQ(Pager().allPanels().size(), templates.size());
  // The list keeps both pages, but the map by type has room for one of them, the first; hence one
  // entry fewer.
  EXPECT_EQ(Pager().panelsByType().size(), templates.size() - 1);
  const auto& first = Pager().allPanels().front();
  EXPECT_EQ(Pager().GetPanel(&first->GetType()), first);
  EXPECT_EQ(Pager().panelsByType().at(&first->GetType()), first);
}

TEST_F(HomePages, WithAnUnknownFirstPageATabStillLeadsToOne) {
  // Label is no page, so the screen comes up without an active one. A swipe has nothing to start
  // from then, while a tab names its target itself.
  Home::Load(stage, &TypeOf<Label>());
  EXPECT_TRUE(HasLogged("panel to show is null"));
  stage.Drag(Vector2{750, 900}, {-200, 0});
  EXPECT_FALSE(Pager().activePanel());
  stage.Tap("HomeTab").Wait(1.5f);
  ExpectInView("MainHomeScreenPanel");
}

TEST_F(HomePages, TheStagesProgressGivesWayToLeaguePoints) {
  Progress::GoToStars(1);
  EXPECT_EQ(Home::Load(stage).amountToNextStageText->GetText(), "1/3");
  EXPECT_FALSE(HomeScreen::GetActive()->totalLeaguePointsPanel->IsActive());

  Progress::GoToStars(5);  // into the second stage
  EXPECT_EQ(Home::Load(stage).totalMarksText->GetText(), "5");

  Progress::GoToLeague();
  ResourceManager::instance().SetResourceAmount("LeaguePoint", 12500);
  EXPECT_FALSE(Home::Load(stage).progressBarPanel->IsActive());
  EXPECT_EQ(HomeScreen::GetActive()->totalLeaguePointsPanel->labelText(), "12500");
}

TEST_F(HomePages, ATabShowsWhatWaitsOnItsPage) {
  Progress::GoToStars(75);
  stage.Wait(1.1f);
  const auto& tab = *Home::Load(stage).GetPanel<CharacterHomeScreenPanel>()->navigationButton();
  stage.Wait(1.5f);
  EXPECT_EQ(tab.GetBadgeCount(), 1);
}

TEST_F(HomePages, AHandPointsOnceAtTheWayToEachNewFeature) {
  auto& tutorials = TutorialManager::instance();
  // The fixture's start has marked all tutorials as done; without this no hand would appear.
  tutorials.SetAllTutorialFlags(false);
  // Each row gives a star count and where the hand should be on successive loads, with "" for no
  // hand. At 18 stars the first load points at ScratchButton, the second at TrophiesButton and the
  // third at nothing, as each hint comes once.
  for (const auto& [stars, places] : {std::pair{14, std::vector<std::string>{""}},
                                      {18, {"ScratchButton", "TrophiesButton", ""}},
                                      {45, {"ModesTab", "ModesTab", ""}},
                                      {75, {"FriendsTab", ""}}}) {
    Progress::GoToStars(stars);
    stage.Wait(1.1f);  // until the locks have noticed
    for (const std::string& place : places) {
      SCOPED_TRACE(std::to_string(stars) + place);
      Home::Load(stage);
      stage.Wait(0.6f);
      const SceneObject* hand = World::Find<PointerGuidedNarratorTutorial>()
                                    ? World::Find<PointerGuidedNarratorTutorial>()->buttonPointer()
                                    : nullptr;
      // The pointer is hung beneath the object it points at, so its parent's name tells the place.
      EXPECT_EQ(hand ? hand->Parent()->name : "", place);
      stage.Tap("MoreTab").Wait(1);
    }
  }
}

TEST_F(HomePages, ARestartInAnyFrameOfTheSetUpLeavesOneWholeScreen) {
  auto& views = ViewManager::instance();
  auto& game = GameManager::instance();
  bool wasLoading = true;
  // Each round restarts the game one frame later into the load than the round before: 0 frames,
  // then 1, then 2. The last round is the first in which the load was already over, so every stage
  // of the set-up has been interrupted by then.
  for (int frames = 0; wasLoading; ++frames) {
    views.LoadScreen<HomeScreen>(nullptr, /*playTransition=*/false, /*showTransitionElements=*/false);
    const int until = Clock::Frame() + frames;
    stage.WaitUntil([&] { return Clock::Frame() >= until; }, "the frame");
    wasLoading = views.loadingScreen();
    game.StartRoutine(game.SoftRestart(/*resetSession=*/true));
    stage.WaitUntilReady();

    // A second child would be a half-built screen left behind by the interrupted load.
    EXPECT_EQ(views.activeScreen()->Owner().Parent()->ChildCount(), 1) << frames;
    ExpectInView("MainHomeScreenPanel");
  }
}

// Runs the same fixture on a device with little memory, where pages change without the sliding
// motion. That is why the test below needs no wait, and why its event lacks the word "moving".
struct HomePagesOnASlowPhone : HomePages {
  HomePagesOnASlowPhone() : HomePages({.memory = 256}) {}
};

TEST_F(HomePagesOnASlowPhone, APageIsThereAtOnce) {
  Listen();
  stage.Tap("MoreTab");
  ExpectInView("MoreHomeScreenPanel");
  EXPECT_EQ(heard.back(), "loaded MoreHomeScreenPanel");
}

}  // namespace
