/*
 * Checks when interstitials and banners may appear, and that a failing ad service never blocks
 * play or leaves a gap. The interstitial tests ask through Try and move the clock around the 300
 * seconds that must lie between two ads. The banner tests configure screens before the start, then
 * move between screens, pages and dialogs, and compare what is in sight with the show and hide
 * events that Listen records.
 */
#include "crossword/core/CoreCrossLevelScreen.h"
#include "crossword/screen/Crossword.h"
#include "economy/items/ItemManager.h"
#include "services/ads/AdsFixture.h"
#include "services/ads/BannerAdsManager.h"
#include "services/ads/InterstitialAdsManager.h"
#include "services/ads/OfferWallManager.h"
#include "services/ads/RewardVideoManager.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/home/MoreHomeScreenPanel.h"

using testing::ElementsAre;

namespace {

class InterstitialAds : public AdsFixture {
 protected:
  static bool Try() {
    return InterstitialAdsManager::instance().TryDisplayInterstitialAd("CrosswordLevelComplete");
  }
  // The two extra frames let the game act on the end before a test goes on.
  void WaitForTheEnd() {
    stage.WaitUntil([] { return !Platform().isInterstitialAdPlaying(); }, "the interstitial to end");
    Frames(2);
  }
};

TEST_F(InterstitialAds, ComeOnlyInTheirVariantAndNoAdInTheFirstLevels) {
  // The level forbids every ad in the first case, though the variant allows them all. The second
  // variant has videos alone, and the third case has everything. Each round quits, so that the
  // next variant is assigned before a fresh start.
  for (const auto& [variant, level, hasVideos, hasOthers] :
       {std::tuple{"All", 20, false, false}, {"Videos", 30, true, false}, {"All", 30, true, true}}) {
    AssignVariant("Ads", variant);
    Home::Start(stage);
    Progress::GoToLevel(level);
    Home::Load(stage);
    stage.Wait(0.5f);
    EXPECT_EQ(RewardVideoManager::instance().CanDisplayRewardVideo("ShopDialogClose"), hasVideos);
    EXPECT_EQ(OfferWallManager::instance().IsOfferWallAvailable(), hasOthers);
    EXPECT_EQ(BannerAdsManager::instance().IsReady(), hasOthers);
    EXPECT_EQ(Try(), hasOthers);
    stage.Quit();
  }
}

TEST_F(InterstitialAds, KeepTheirDistanceAndStopForWhoBoughtThat) {
  StartAtLevel30();
  // The service reports everything twice, yet one row for the start and one for the end are
  // expected.
  Ads::Service().mishap = Mishap::AnswerTwice;
  ASSERT_TRUE(Try());
  const int64_t shownAt = ServerTime();
  WaitForTheEnd();
  EXPECT_THAT(Rows("ad_start"), ElementsAre(R"({"ad_type":"Interstitial","is_optional":false,)"
                                            R"("context_of_offer":"CrosswordLevelComplete"})"));
  EXPECT_THAT(Rows("ad_end"),
              ElementsAre(R"({"ad_type":"Interstitial","context_of_offer":"CrosswordLevelComplete"})"));

  // Playing the ad has used up some seconds already, so the skip is reckoned from shownAt. At 299
  // seconds the next ad is still refused, at 300 it is shown: the distance runs from the start of
  // an ad, not from its end.
  SkipSeconds(shownAt + 299 - ServerTime());
  EXPECT_FALSE(Try());
  SkipSeconds(1);
  EXPECT_TRUE(Try()) << "the next was loaded ahead";
  // The distance has passed again, so the refusal can only come from the ad that is playing. The
  // timer below still reads shownAt + 300, as a refused attempt does not move it.
  SkipSeconds(300);
  EXPECT_FALSE(Try()) << "one is playing";
  EXPECT_EQ(User().GetTimer("LastInterstitialAd"), shownAt + 300);

  WaitForTheEnd();
  // More than 300 seconds have passed since the last ad, so it is the item that stops the next
  // one.
  ItemManager::instance().AddItem("RemoveInterstitialAds", 1);
  EXPECT_FALSE(Try());
}

TEST_F(InterstitialAds, OneThatIsNotReadyIsLoadedForNextTime) {
  // The mishap is set before the start, because an ad is loaded ahead there. The first Try finds
  // none and has one loaded; it leaves the timer at 0, so the second Try need not wait 300
  // seconds.
  Ads::Service().mishap = Mishap::Refuse;
  StartAtLevel30();
  Ads::Service().mishap = Mishap::None;
  EXPECT_FALSE(Try());
  EXPECT_EQ(User().GetTimer("LastInterstitialAd"), 0);
  Frames(2);
  EXPECT_TRUE(Try());
}

TEST_F(InterstitialAds, NoMishapKeepsThePlayerFromTheNextLevel) {
  StartAtLevel30();
  auto& screen = Crossword::Play(stage);
  for (const Mishap mishap : {Mishap::Refuse, Mishap::Stall}) {
    Ads::Service().mishap = mishap;
    // Keeps the distance rule from skipping the ad, which would leave the mishap untested.
    SkipSeconds(300);
    screen.PlayNextLevel(/*skipInterstitialAd=*/false);
    stage.WaitUntil([] { return Platform().isInterstitialAdPlaying(); }, "the interstitial");
    WaitForTheEnd();
    Crossword::WaitUntilPlayable(stage);
    stage.Wait(0.5f);
  }
  EXPECT_TRUE(Rows("ad_end").empty());
}

class BannerAds : public AdsFixture {
 protected:
  // Called after the start, so that events records only what happens from then on: a plus for each
  // show, a minus for each hide.
  void Listen() {
    BannerAdsManager::bannerAdDisplayEvent.Add(Platform(), [this] { events += '+'; });
    BannerAdsManager::bannerAdHideEvent.Add(Platform(), [this] { events += '-'; });
  }
  // The entries are the inside of the JSON array, separated by commas. The tests call this before
  // the game starts.
  void Configure(const std::string& entries) {
    stage.Provide("data/config/BannerAdsConfig.json", R"({ "bannerAds": [)" + entries + "] }");
  }
  bool IsRoomMade() const { return stage.Find("BannerAd").IsActive(); }
  // Returns after three frames, while the page may still be moving; a caller that wants it settled
  // waits a second more.
  template <class Page>
  void TurnTo() {
    HomeScreen::GetActive()->ShowPanel(&TypeOf<Page>(), /*animate=*/true);
    Frames(3);
  }

  std::string events;
};

TEST_F(BannerAds, FollowTheScreensAndGiveWayToDialogs) {
  Configure(R"({ "viewName": "CoreCrossLevelScreen" })");
  StartAtLevel30();
  Listen();
  EXPECT_FALSE(Ads::IsBannerInSight());
  EXPECT_TRUE(HasLogged("Cannot get banner ad config; bannerName not found HomeScreen."));
  Crossword::Play(stage);
  Frames(3);
  EXPECT_TRUE(Ads::IsBannerInSight());

  auto* lower = DialogHelper::DisplayAlertDialog("Title", "Lower", [] {});
  auto* upper = DialogHelper::DisplayAlertDialog("Title", "Upper", [] {});
  // The upper dialog is closed first. The banner must stay hidden until the lower one has gone
  // too, so it is checked before each closing.
  for (BaseDialog* dialog : {upper, lower}) {
    EXPECT_FALSE(Ads::IsBannerInSight());
    dialog->Close(/*skipTween=*/true);
    Frames(2);
  }
  EXPECT_TRUE(Ads::IsBannerInSight());
  // Giving way to a dialog is not reported as a hide; only leaving the screen is.
  EXPECT_EQ(events, "+");

  Home::Load(stage);
  Frames(3);
  EXPECT_FALSE(Ads::IsBannerInSight());
  EXPECT_EQ(events, "+-");
}

TEST_F(BannerAds, APageDecidesOnceItHasSettledOrLeavesItToTheScreen) {
  // Three kinds of page: the main one has an entry of its own, the second has one that is
  // disabled, and the feature menu has none and falls back on the entry of the screen.
  Configure(R"({ "viewName": "HomeScreen" }, { "viewName": "MainHomeScreenPanel" },
               { "viewName": "MoreHomeScreenPanel", "prereqs": [ { "$type": "DisabledPrerequisite" } ] })");
  StartAtLevel30();
  ASSERT_TRUE(Ads::IsBannerInSight());
  TurnTo<MoreHomeScreenPanel>();
  EXPECT_FALSE(IsRoomMade());
  stage.Wait(1);

  // The main page is left after three frames, before it has settled, so the banner that it was
  // about to show must not come up on the next page.
  TurnTo<MainHomeScreenPanel>();
  TurnTo<MoreHomeScreenPanel>();
  stage.Wait(1);
  EXPECT_FALSE(Ads::IsBannerInSight()) << "the page that it waited for was left";

  TurnTo<FeatureMenuHomeScreenPanel>();
  EXPECT_FALSE(Ads::IsBannerInSight());
  stage.Wait(1);
  EXPECT_TRUE(Ads::IsBannerInSight() && IsRoomMade());
}

TEST_F(BannerAds, OneThatComesLateOrNeverLeavesNoGapAndCoversNothing) {
  Configure(R"({ "viewName": "CoreCrossLevelScreen", "disableScreenShift": true })");
  StartAtLevel30();
  Listen();
  Ads::Service().mishap = Mishap::Refuse;
  Crossword::Play(stage);
  Frames(3);
  // A refused banner is announced and then taken back. The exchange empties the record for the
  // next part.
  EXPECT_EQ(std::exchange(events, ""), "+-");

  Ads::Service().mishap = Mishap::AnswerLate;
  Crossword::Play(stage);
  // The dialog opens before the late banner arrives, so the banner has to wait beneath it and show
  // when it closes.
  auto* dialog = DialogHelper::DisplayAlertDialog("Title", "Message", [] {});
  stage.Wait(4);
  EXPECT_FALSE(Ads::IsBannerInSight());
  dialog->Close(/*skipTween=*/true);
  Frames(2);
  EXPECT_TRUE(Ads::IsBannerInSight());
  EXPECT_EQ(events, "++");

  // The crossword's banner is still on its way when the home screen, which has no entry, takes
  // over.
  Crossword::Play(stage);
  Home::Load(stage);
  stage.Wait(4);
  EXPECT_FALSE(Ads::IsBannerInSight() || IsRoomMade()) << "it was loaded for the screen before";
}

// Compares edges in world space: corner 0 gives the bottom and corner 1 the top. The card must lie
// within the strip, and the tabs must begin just where the strip ends; room made twice would leave
// a gap between them.
TEST_F(BannerAds, LieInAStripOfTheirOwnForWhichRoomIsMadeOnlyOnce) {
  const auto edge = [&](const char* path, int corner) {
    return stage.Find(path).placement.WorldCorners().corner[corner].y;
  };
  const auto bottom = [&](const char* path) { return edge(path, 0); };
  const auto top = [&](const char* path) { return edge(path, 1); };
  for (const char* device : {"small", "iphone"}) {
    stage.Use(Device::ReadProfile(device));
    StartAtLevel30();
    ASSERT_TRUE(Ads::IsBannerInSight());
    EXPECT_LE(top("StandInBanner/Card"), top("BannerAd") + 0.01f) << device;
    EXPECT_GE(bottom("StandInBanner/Card"), bottom("BannerAd") - 0.01f) << device;
    EXPECT_NEAR(bottom("Bar/Tabs"), top("BannerAd"), 0.01f) << device;
    stage.Quit();
  }
}

TEST_F(BannerAds, StayOutOfARestartAndComeBackAfterIt) {
  StartAtLevel30();
  for (const bool isHard : {false, true}) {
    Session().RestartSession(isHard, /*forceDLCUpdate=*/false);
    Frames(3);
    // The wait ends at whichever comes first, so a banner that shows up during the restart makes
    // the next check fail.
    stage.WaitUntil([] { return GameManager::IsReady() || Ads::IsBannerInSight(); }, "the restart");
    EXPECT_TRUE(GameManager::IsReady());
    stage.Wait(1);
    ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
    Frames(2);
    EXPECT_TRUE(Ads::IsBannerInSight() && IsRoomMade());
  }
}

}  // namespace
