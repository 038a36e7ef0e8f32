/*
 * Swipes across the home screen and checks which page is shown afterwards. Most tests go through
 * one helper that swipes on the main page, reads the active page and returns to the main one, so
 * several swipes can follow each other in a test. Screen size and memory have to be set before the
 * home screen starts.
 */
#include "foundation/device/LocalPrefsManager.h"
#include "services/publisher/HarbindaManager.h"
#include "shop/views/ShopCarouselPanel.h"
#include "shop/views/ShopHomeScreenPanel.h"
#include "stage/Expect.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/Home.h"
#include "ui/home/HomeScreenPanelGroup.h"
#include "ui/input/InputManager.h"

namespace {

struct PageSwipes : testing::Test {
  /// The page that is shown after a swipe on the main page.
  std::string PageAfter(Vector2 heading) {
    constexpr Vector2 FROM{540, 1000};
    HomeScreen& home = *HomeScreen::GetActive();
    stage.Press(FROM).Enter(FROM + heading).Release();
    const std::string page = home.homeScreenPanelGroup->GetActivePanelName();
    // Goes back without animation, so the next swipe starts from the main page again whatever this
    // one did.
    home.ShowPanel(Type::Find(MAIN), /*animate=*/false);
    return page;
  }

  static constexpr const char* MAIN = "MainHomeScreenPanel";
  Stage stage;
};

TEST_F(PageSwipes, TurnAPageWhenTheyAreLongAndLevelEnough) {
  Home::Start(stage);
  // The first pair sits on either side of the least length, 75. The other two are both about 200
  // long and differ in slope: about 30 degrees still turns the page, about 40 doesn't.
  const std::pair<Vector2, std::string> cases[] = {{{-75, 0}, "FeatureMenuHomeScreenPanel"},
                                                   {{-74.9f, 0}, MAIN},
                                                   {{173, 100}, "CharacterHomeScreenPanel"},
                                                   {{153, 129}, MAIN}};
  for (const auto& [heading, page] : cases) EXPECT_EQ(PageAfter(heading), page);
}

TEST_F(PageSwipes, TurnNothingAfterATapThatSlides) {
  Home::Start(stage);
  // The slide is long and level enough to count as a swipe, but it began on a tab, so just the tap
  // may act.
  stage.Drag("ModesTab", {80, 0}).Wait(1);
  EXPECT_EQ(HomeScreen::GetActive()->homeScreenPanelGroup->GetActivePanelName(),
            "FeatureMenuHomeScreenPanel");
}

TEST_F(PageSwipes, AreMeasuredOnTheCanvas) {
  // At half the canvas's scale, 37 pixels make 74 units and 38 make 76, on either side of the
  // limit of 75.
  stage.Use({.screenSize = {540, 960}});
  Home::Start(stage);
  EXPECT_EQ(PageAfter({-37, 0}), MAIN);
  EXPECT_EQ(PageAfter({-38, 0}), "FeatureMenuHomeScreenPanel");
}

TEST_F(PageSwipes, OnTheShopsCarouselTurnItsPages) {
  Home::Start(stage);
  Home::Open<ShopHomeScreenPanel>(stage);
  auto& carousel = stage.WaitFor<ShopCarouselPanel>();
  // With a single position there would be nothing to turn to, so the drags wait for the carousel
  // to fill.
  stage.WaitUntil([&] { return carousel.numPositions() > 1; }, "the carousel");
  stage.Drag(carousel, {-300, 0}).Wait(0.5f);
  EXPECT_EQ(carousel.currPosition(), 1);
  stage.Drag(carousel, {300, 0}).Wait(0.5f);
  EXPECT_EQ(carousel.currPosition(), 0);
  EXPECT_EQ(HomeScreen::GetActive()->homeScreenPanelGroup->GetActivePanelName(), "ShopHomeScreenPanel");
}

TEST_F(PageSwipes, TurnNothingWhenSwitchedOffOrUnderADialogButAreStillHeard) {
  Home::Start(stage);
  int releases = 0;
  InputManager::instance().onRelease.Add([&](const InputManager::Pointers&) { ++releases; });

  LocalPrefsManager::instance().SetDisableSwipe(true);
  EXPECT_EQ(PageAfter({-200, 0}), MAIN);
  LocalPrefsManager::instance().SetDisableSwipe(false);
  DialogHelper::DisplayAlertDialog("Wait", "A word first.", nullptr);
  EXPECT_EQ(PageAfter({-200, 0}), MAIN);
  // Both swipes reached the listener, though neither turned a page.
  EXPECT_EQ(releases, 2);
}

TEST_F(PageSwipes, TurnNothingBehindTheAccountWindow) {
  Home::Start(stage);
  HarbindaManager::instance().ShowRegistrationBox();
  stage.Wait(0.5f);
  EXPECT_EQ(PageAfter({-200, 0}), MAIN);
}

TEST_F(PageSwipes, TurnNothingOnALowEndDevice) {
  stage.Use({.memory = 256});
  Home::Start(stage);
  EXPECT_EQ(PageAfter({-200, 0}), MAIN);
}

}  // namespace
