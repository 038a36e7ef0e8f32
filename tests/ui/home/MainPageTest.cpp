/*
 * Checks the main page: the comic that stands in for its buttons, the scene with its thought
 * bubble, the label of the play button, the league, and the offers that open by themselves.
 * Reach() puts the player at a position whose comic is still to come and opens the page there.
 * Many checks depend on timing, since comics, bubbles and offers come after delays, so the waits
 * are part of what is tested. References to a page hold until the next load; where a test needs to
 * outlast that, it uses a Ref or fetches the page again.
 */
#include "crossword/level/Progress.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "plate/plate/PlateTile.h"
#include "save/user/UserManager.h"
#include "services/experiments/Experiments.h"
#include "shop/Shop.h"
#include "shop/views/ShopInterstitialFeatureButton.h"
#include "stage/Expect.h"
#include "stage/Override.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/features/FeatureButtonsPanel.h"
#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/home/Home.h"
#include "ui/home/HomeScreenScene.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/narrator/ComicsPanel.h"
#include "ui/narrator/NarratorDialog.h"
#include "ui/narrator/NarratorRemark.h"
#include "ui/narrator/SceneThoughtBubble.h"
#include "ui/root/ViewManager.h"

namespace {

// The reveal flag is what makes the page play its comic. It is set after the move and before the
// page is opened, which reads it while being set up.
MainHomeScreenPanel& Reach(Stage& stage, ProgressionPosition position) {
  Progress::GoTo(position);
  ProgressionManager::instance().SetRevealStage(true, /*saveUser=*/false);
  return Home::Open<MainHomeScreenPanel>(stage);
}

TEST(MainPage, ANewPlayerCanSwipeWithinFifteenSeconds) {
  Stage stage;
  // Taken before the start, so that the start-up of the game counts towards the limit.
  const double start = Clock::RealTime();
  stage.Start();
  Home::ReadComic(stage);
  EXPECT_THAT(stage.WaitFor<NarratorRemark>().messageText->GetText(), testing::HasSubstr("Swipe"));
  stage.WaitUntil([] { return !ViewManager::instance().loadingScreen(); }, "the level");
  stage.Press(stage.WaitFor<PlateTile>());
  // The whole way may take 15 seconds, of which 6 belong to the reader, so the game itself has to
  // do it in under 9.
  EXPECT_LT(Clock::RealTime() - start, 15 - 6) << "six seconds are for reading";
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

TEST(MainPage, AComicTakesThePlaceOfTheButtonsShowsAPictureATapAndComesOnce) {
  Stage stage;
  Home::Start(stage);
  const Ref<MainHomeScreenPanel> page = Reach(stage, {.world = 1, .scene = 2, .stage = 2});
  const Ref<ComicsPanel> comic = page->currentScene()->comicsPanel;

  for (const char* picture : {"First", "Second", "Third", "Fourth"}) {
    Home::WaitForComic(stage);
    EXPECT_EQ(comic->animator->CurrentState(), picture);
    EXPECT_FALSE(page->crossFeatureButton->IsActive() || page->mapFeatureButton->IsActive());
    EXPECT_FALSE(ViewManager::instance().loadingScreen());
    stage.Tap("ComicTapArea");
    // Calls the play button's handler directly, although the button is hidden. After the first
    // three taps this must not start the level, as the next round checks; after the fourth a load
    // is already running, and a second must not be tried.
    page->OnClick();  // too early
  }
  EXPECT_TRUE(ViewManager::instance().loadingScreen());
  EXPECT_FALSE(HasLogged("already loading"));

  auto& again = Home::Open<MainHomeScreenPanel>(stage);
  EXPECT_TRUE(again.crossFeatureButton->IsActive());
  EXPECT_FALSE(again.currentScene()->isRevealing());
}

TEST(MainPage, AComicThatWasCutShortBeginsAnew) {
  Stage stage;
  stage.Start();
  Home::WaitForComic(stage);
  // Quits with the comic on screen but unread; the reveal has to be pending still after the new
  // start, and done once the comic has been read.
  stage.Quit().Start();
  Home::ReadComic(stage);
  EXPECT_FALSE(ProgressionManager::instance().GetRevealStage());
}

TEST(MainPage, ATapHurriesWhatComesBeforeTheComic) {
  Stage stage;
  Home::Start(stage);
  const auto& page = Reach(stage, {.world = 1, .scene = 2, .stage = 1});
  const auto& scene = *page.currentScene();
  EXPECT_FALSE(page.stageNameText->IsActive()) << "the scene before is still shown";
  // The first tap only speeds up the scene's own animation. Afterwards the speed must be back at 1
  // and the comic still at its first picture.
  stage.Tap("TapGuard").Wait(1.3f);
  EXPECT_TRUE(page.stageNameText->IsActive());
  EXPECT_FALSE(stage.Find("TapGuard").IsActive());
  EXPECT_EQ(scene.targetAnimator->speed, 1);
  EXPECT_EQ(scene.comicsPanel->animator->CurrentState(), "First") << "the tap was not the comic's";
}

TEST(MainPage, TheLastPicturesStayForAMoment) {
  Stage stage;
  const Ref<ComicsPanel> comic = stage.Start().WaitFor<MainHomeScreenPanel>().currentScene()->comicsPanel;
  stage.Wait(0.2f);
  EXPECT_EQ(comic->animator->CurrentState(), "Fourth") << "the first comic begins with its last picture";
  // After 0.2 seconds it is too early to move on and the answer is true; at 0.6 seconds the
  // pictures have had their moment and it is false.
  EXPECT_TRUE(comic->ShowNextPanel());
  stage.Wait(0.4f);
  EXPECT_FALSE(comic->ShowNextPanel());
}

TEST(MainPage, StatesAreCountedInHexadecimal) {
  // 12 is 0C and 10 is 0A. The third argument appears in the name only when the stage is being
  // revealed.
  EXPECT_EQ(HomeScreenScene::GetStateName(12, /*revealStage=*/false, 3), "Stage0C");
  EXPECT_EQ(HomeScreenScene::GetStateName(10, /*revealStage=*/true, 3), "Stage0A_Reveal03");
}

TEST(MainPage, AThoughtComesAndGoesAndLeavesItsHolderAsItWas) {
  Stage stage;
  const Ref<HomeScreenScene> scene = Home::Start(stage).WaitFor<MainHomeScreenPanel>().currentScene();
  const Ref<SceneObject> holder = scene->thoughtBubbleHolders[0];
  // Removes the bubble that came with the page, then gives the holder a mirrored, doubled scale,
  // which a reset to plain 1 would not match.
  holder->Child(0).DestroyNow();
  holder->placement.SetScale({-2, 2});

  scene->TryPlayThoughtBubble(1, 1, 1);
  stage.Wait(1);
  // Asked for again while the first thought is under way, so the two must not confuse the scale to
  // go back to.
  scene->TryPlayThoughtBubble(1, 1, 1);
  // The waits add up: 2, 5, 11 and 31 seconds after the second call. The width is 0 while the
  // bubble is hidden and the holder's own -2 while it is shown, so the last check meets a later
  // showing.
  for (const auto& [seconds, width] : {std::pair{2.f, 0.f}, {3.f, -2.f}, {6.f, 0.f}, {20.f, -2.f}}) {
    stage.Wait(seconds);
    EXPECT_EQ(holder->placement.Scale().x, width);
  }
  stage.Wait(6);
  // Destroyed at whatever point it has reached, the bubble still has to hand the holder its scale
  // back.
  holder->Child(0).DestroyNow();
  EXPECT_EQ(holder->placement.Scale(), (Vector2{-2, 2}));

  scene->TryPlayThoughtBubble(1, 1, 5);
  EXPECT_TRUE(HasLogged("cannot find thoughtBubbleHolder for stage 5."));
}

TEST(MainPage, ThePlayButtonNamesTheLevelWhereLevelsAreCounted) {
  Stage stage;
  // Assigned before the start, so that the game comes up with this variant.
  AssignVariant("PlayStyle", "Collect");
  Home::Start(stage);
  Progress::GoToLevel(38);
  const auto& text = *Home::Open<MainHomeScreenPanel>(stage).crossFeatureButtonText;
  EXPECT_EQ(text.GetText(), "Level 38");
  EXPECT_TRUE(text.IsActive());
}

/// Its document ends with the second world.
TEST(MainPage, WhoHasComeFurtherThanAnOlderDeviceKnowsPlaysTheLeagueThereAndHearsNoThanks) {
  Stage stage;
  Home::Start(stage);
  Progress::GoTo({.world = 3, .scene = 2, .stage = 1});
  UserManager::instance().SetFlag("Tutorial_LeagueEnabled", false);
  // Cuts the worlds down to two, after the player has been moved to the third and before the
  // restart that reads the document. The cleared flag above would let the league's introduction
  // appear, which must not happen here.
  stage.Amend("data/config/ProgressionConfig.json",
              R"({ "worlds": [{ "scenes": [{ "stages": [3] }] }, { "scenes": [{ "stages": [3, 5] }] }] })");
  const auto& page = stage.Quit().Start().WaitFor<MainHomeScreenPanel>();
  stage.Wait(5);
  EXPECT_TRUE(page.leagueFeatureButton->IsActive());
  EXPECT_FALSE(page.crossFeatureButton->IsActive());
  EXPECT_FALSE(World::Find<NarratorDialog>());
}

TEST(MainPage, AnOfferWaitsForItsPageAndForDialogsAndNeverOpensOnTheWayIntoALevel) {
  Stage stage;
  // Nine prompts are far more than the test uses up, so an offer that stays away does so because
  // of the page or the dialog, not because the prompts have run out.
  Shop::ProvideOffer(stage, "MainHomeScreenPanel", /*prompts=*/9);
  HomeScreen& home = Home::Load(Home::Start(stage));
  home.ShowPanel(&TypeOf<FeatureMenuHomeScreenPanel>(), /*animate=*/true);
  stage.Wait(3);
  EXPECT_EQ(Shop::CountOffersSeen(), 0) << "the player has turned to the modes";
  home.ShowPanel(&TypeOf<MainHomeScreenPanel>(), /*animate=*/true);
  const Ref<ConfirmDialog> dialog = DialogHelper::DisplayAcceptDialog({}, /*hideCurrentDialog=*/false);
  stage.Wait(3);
  EXPECT_EQ(Shop::CountOffersSeen(), 0);
  dialog->Close(/*skipTween=*/true);
  stage.Wait(3);
  EXPECT_EQ(Shop::CountOffersSeen(), 1);

  ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
  auto& page = *World::Find<MainHomeScreenPanel>();
  ProgressionManager::instance().SetRevealStage(true, /*saveUser=*/false);
  // Sets the same page up again, this time with a comic. Reading it leads straight into a level,
  // and the offer must not come in between though prompts are left.
  page.StartRoutine(page.Populate(page.index()));
  stage.Wait(3);
  Home::ReadComic(stage);
  stage.Wait(3);
  EXPECT_EQ(Shop::CountOffersSeen(), 1);
}

TEST(MainPage, AnOfferThatThePlayerHasOpenedDoesNotOpenAgainByItself) {
  Stage stage;
  // One prompt is allowed, and the player's own tap must use it up; otherwise the offer would open
  // again after the dialogs are closed.
  Shop::ProvideOffer(stage, "MainHomeScreenPanel", /*prompts=*/1);
  Home::Load(Home::Start(stage));
  stage.Tap(World::Find<MainHomeScreenPanel>()->shopInterstitialFeatureButton->Owner()).Wait(3);
  EXPECT_EQ(Shop::CountOffersSeen(), 1);
  ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
  stage.Wait(3);
  EXPECT_EQ(Shop::CountOffersSeen(), 1);
}

}  // namespace
