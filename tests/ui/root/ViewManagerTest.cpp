/*
 * Tests the ViewManager from start-up to soft restart, the canvas it builds for different devices,
 * and the loading panel with its messages, bars and tips. Most tests call Start, which returns
 * with the game ready; those about the time before that call Launch and wait for the panel
 * themselves. They act through the ViewManager, GameManager or the banner events and then read the
 * scene objects, where a Ref that has turned false means that its object is destroyed.
 */
#include <set>

#include "engine/drawing/Graphic.h"
#include "engine/text/Label.h"
#include "foundation/startup/GameManager.h"
#include "services/ads/BannerAdsManager.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/BaseScreen.h"
#include "ui/root/CanvasPanel.h"
#include "ui/root/FullScreenEffectPanel.h"
#include "ui/root/HintPanel.h"
#include "ui/root/LoadingPanel.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

namespace {

ViewManager& Views() {
  return ViewManager::instance();
}
LoadingPanel& Overlay() {
  return *Views().canvasPanel()->loadingPanel;
}

TEST(ViewManager, StartUpGoesFromTheBackgroundOverTheOverlayToTheFirstScreen) {
  Stage stage;
  stage.Launch();
  EXPECT_TRUE(stage.Find("GameBackground").IsActive());
  // Progress and dialogs may be asked for before the loading panel is up: the first must do no
  // harm, and the second gives no dialog.
  Views().UpdateLoadingProgress("DownloadingContent", 1, 2);
  EXPECT_EQ(DialogHelper::DisplayAlertDialog("Too", "early", {}), nullptr);

  stage.WaitFor<LoadingPanel>();
  stage.Wait(0.2f);
  EXPECT_FALSE(stage.Find("GameBackground").IsActive());
  EXPECT_FALSE(Views().activeScreen());
  EXPECT_THAT(Overlay().buildVersionText->GetText(), testing::StartsWith("v" + Device::Profile().version));

  stage.WaitUntilReady();
  EXPECT_FALSE(Overlay().IsActive());
  EXPECT_TRUE(Views().activeScreen()->IsActive());
  EXPECT_EQ(Views().canvasType(), CanvasType::Portrait);
}

TEST(ViewManager, ASoftRestartKeepsTheCanvasAndMakesTheScreenAnew) {
  Stage stage;
  stage.Start();
  const Ref<CanvasPanel> canvas = Views().canvasPanel();
  const Ref<BaseScreen> oldScreen = Views().activeScreen();
  // A second Initialize must do nothing but log; the canvas and the screen are still the ones held
  // above.
  Views().StartRoutine(Views().Initialize());
  EXPECT_TRUE(HasLogged("ViewManager is already initialized."));

  auto& game = GameManager::instance();
  game.StartRoutine(game.SoftRestart());
  stage.WaitFor<LoadingPanel>();
  // The topmost item in the middle of the portrait screen belongs to the overlay, so the player
  // does not see the old screen being replaced.
  EXPECT_TRUE(Drawing::ItemAt({540, 960})->graphic->Owner().IsChildOf(Overlay().Owner()));
  stage.WaitUntilReady();

  EXPECT_TRUE(canvas);
  EXPECT_FALSE(oldScreen);
  EXPECT_EQ(stage.Find("ScreenContainer").ChildCount(), 1);
  EXPECT_FALSE(Overlay().IsActive());
}

TEST(ViewManager, TheWebHasALandscapeCanvas) {
  Stage stage({.platform = "WebGLPlayer", .screenSize = {1280, 720}});
  stage.Start();
  EXPECT_EQ(Views().canvasType(), CanvasType::Landscape);
  // The canvas is scaled by 1.5 from the window: 1280 becomes 1920 and 720 becomes 1080.
  EXPECT_NEAR(Views().canvasPanel()->GetWidth(), 1920, 0.1);
  EXPECT_NEAR(Views().canvasPanel()->GetHeight(), 1080, 0.1);
}

TEST(ViewManager, TheScreenKeepsClearOfTheNotchAndTheBanner) {
  Stage stage({.platform = "IPhonePlayer", .model = "iPhone11,2"});
  stage.Start();
  const auto height = [&] { return stage.Find("ScreenContainer").placement.Size().y; };
  const float withoutBanner = height();
  EXPECT_LT(withoutBanner, 1920 - 200);

  // Raised by hand, with no real banner. No frame passes before the checks, so the layout has to
  // follow within the event itself. The container gives up 220 units, while the effect panel's
  // lower edge is at 250.
  BannerAdsManager::bannerAdDisplayEvent();
  EXPECT_EQ(height(), withoutBanner - 220);
  EXPECT_EQ(Views().canvasPanel()->fullScreenEffectPanel->Place().OffsetMin().y, 250);
  BannerAdsManager::bannerAdHideEvent();
  EXPECT_EQ(height(), withoutBanner);
}

TEST(ViewManager, WithoutItsCameraNothingIsDrawn) {
  Stage stage;
  stage.Start();
  Views().SetMainCameraEnabled(false);
  EXPECT_FALSE(Views().IsMainCameraActive());
  EXPECT_TRUE(Drawing::Items().empty());
  Views().SetMainCameraEnabled(true);
  EXPECT_FALSE(Drawing::Items().empty());
}

TEST(LoadingPanel, ShowsStepsAndDownloadsAndBeginsEmptyEachTime) {
  Stage stage;
  stage.Start();
  const Label& text = *Overlay().loadingText;
  const ProgressBarBehaviour &steps = *Overlay().loadingProgressBar,
                             &download = *Overlay().downloadProgressBar;

  Views().ShowLoadingPanel();
  Views().UpdateLoadingProgress("Unheard", 3, 7);
  // A key without a text is shown in angle brackets, so a missing message can be seen and its name
  // read.
  EXPECT_EQ(text.GetText(), "<LoadingMessage_Unheard>");
  EXPECT_TRUE(steps.IsActive());
  EXPECT_EQ(steps.FormatDefaultText(), "3/7");

  Views().SetDownloadProgressActive(true);
  Views().UpdateDownloadProgress(0.25f);
  EXPECT_EQ(text.GetText(), "Fetching new puzzles…");
  EXPECT_TRUE(download.IsActive());
  EXPECT_EQ(download.currentValue(), 0.25f);

  // Showing the panel again, even while it is still up, must clear the text, both bars and the
  // download state, or the next loading would begin with the remains of this one.
  Views().ShowLoadingPanel();
  EXPECT_EQ(text.GetText(), "");
  EXPECT_FALSE(steps.IsActive() || download.IsActive() || Overlay().isDownloading);
}

TEST(LoadingPanel, MessagesThatFlashByAreShownAtAReadablePaceAndTheLastOneStays) {
  Stage stage;
  stage.Start();
  Views().ShowLoadingPanel();
  const Label& shown = stage.Find<Label>("LoadingPanel/Message");
  std::set<std::string> read;
  // Sixty messages in about one second, one a frame. The set keeps the distinct texts that were
  // really on the label, and at most three may get through.
  for (int step = 1; step <= 60; ++step) {
    Views().UpdateLoadingProgress(std::to_string(step), step, 60);
    stage.Wait(1 / 60.f);
    read.insert(shown.GetText());
  }
  EXPECT_LE(read.size(), 3u);

  // The last message may still be held back or fading in when the loop ends; after a second it
  // must be there and fully opaque.
  stage.Wait(1);
  EXPECT_EQ(shown.GetText(), "<LoadingMessage_60>");
  EXPECT_EQ(shown.GetColor().a, 1);
}

struct Tips {
  std::string rows;
  // A multiset, because the tips may land on the two labels in either order and two untouched
  // labels must count as two.
  std::multiset<std::string> shown;  // "-" where a label keeps the template's text
};
using LoadingTips = testing::TestWithParam<Tips>;

TEST_P(LoadingTips, AreDifferentAsFarAsThereAreAny) {
  Stage stage;
  // The table is replaced before the launch, so the rows of the case are the tips there are to
  // choose from.
  stage.Provide("data/texts/DefaultStrings.csv", "Key,English\n" + GetParam().rows).Launch();
  SceneObject& object = stage.Show(R"({
    "components": { "Group": {}, "HintPanel": { "card": "", "hint1Label": "A", "hint2Label": "B" } },
    "children": [ { "name": "A", "components": { "Label": { "text": "-" } } },
                  { "name": "B", "components": { "Label": { "text": "-" } } } ] })");
  const HintPanel& panel = *object.GetComponent<HintPanel>();
  EXPECT_EQ(panel.card->alpha, 0);
  stage.Wait(1);
  EXPECT_EQ((std::multiset{panel.hint1Label->GetText(), panel.hint2Label->GetText()}), GetParam().shown);
  EXPECT_EQ(panel.hint1Label->GetColor().a, 1);
  // The card appears once at least one tip is found; with none it stays invisible, so no empty
  // card is seen.
  EXPECT_EQ(panel.card->alpha, GetParam().shown.count("-") == 2 ? 0 : 1);
}

// GoogleTest finds this by its name and prints a case as the number of its tips, such as "1Tips"
// when one label keeps its "-".
void PrintTo(const Tips& tips, std::ostream* output) {
  *output << 2 - tips.shown.count("-") << "Tips";
}

// The numbers mark the range that is searched: 0, 4 and 29 are found, while 30 lies beyond it.
INSTANTIATE_TEST_SUITE_P(HintPanel, LoadingTips,
                         testing::Values(Tips{"LoadingText_Default_30,beyond", {"-", "-"}},
                                         Tips{"LoadingText_Default_4,one", {"one", "-"}},
                                         Tips{"LoadingText_Default_0,one\nLoadingText_Default_29,two",
                                              {"one", "two"}}));

}  // namespace
