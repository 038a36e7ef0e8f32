// Every place that shows an ad, times everything that an ad service can do there. However it ends, the player
// goes on, hears the game, and has been paid exactly once, or not at all.
#include "content/audio/AudioManager.h"
#include "crossword/core/CoreCrossLevelScreen.h"
#include "crossword/level/Progress.h"
#include "crossword/screen/Crossword.h"
#include "economy/resources/ResourceReward.h"
#include "engine/audio/Audio.h"
#include "engine/widgets/Button.h"
#include "modes/ModeFixture.h"
#include "modes/blitz/Blitz.h"
#include "modes/blitz/BlitzFeatureMenuCell.h"
#include "modes/blitz/BlitzManager.h"
#include "modes/blitz/screen/BlitzLevelScreen.h"
#include "modes/daily/Daily.h"
#include "modes/timed/TimedCrossLevelScreen.h"
#include "modes/timed/TimedRun.h"
#include "platform/StandInAd.h"
#include "rewards/inbox/InboxManager.h"
#include "services/ads/AdHocVideoRewardManager.h"
#include "services/ads/AdPlatformManager.h"
#include "services/ads/Ads.h"
#include "services/ads/OfferWallManager.h"
#include "services/ads/RewardVideoManager.h"
#include "services/experiments/Experiments.h"
#include "stage/Sleep.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/MoreHomeScreenPanel.h"
#include "ui/narrator/NarratorConfirmDialog.h"

namespace {

using Mishap = LocalAdMediation::Mishap;

// One way an ad can end, and whether the player is owed the reward. The tests hand mishap and
// lateness to the ad service; the two flags tell LiveThrough how the player behaves.
struct Ending {
  const char* name;
  Mishap mishap;
  float seconds;  ///< until nothing more comes of it
  bool isPaid;
  double lateness = 0;
  // Closing early means tapping the close button after two seconds, whatever is left of the ad.
  // Sleeping over means pausing the game once, as soon as the ad is seen.
  bool isClosedEarly = false, isSleptOver = false;
};
// The seconds must outlast everything the service still does, or a late ad would run into the next
// ending. An ad that begins 12 seconds late, after the game gave up on it, is still paid and
// therefore gets 31.
const Ending ENDINGS[] = {
    {"watched", Mishap::None, 7, true},
    {"refused", Mishap::Refuse, 1, false},
    {"never begun", Mishap::Stall, 11, false},
    {"late, and paid late", Mishap::AnswerLate, 13, true, 3},
    {"begun after it was given up", Mishap::AnswerLate, 31, true, 12},
    {"reported twice", Mishap::AnswerTwice, 7, true},
    {"broken off", Mishap::BreakOff, 4, false},
    {"closed early", Mishap::None, 4, false, 0, /*isClosedEarly=*/true},
    {"ended unheard", Mishap::EndUnheard, 7, true},
    {"slept over", Mishap::None, 9, true, 0, /*isClosedEarly=*/false, /*isSleptOver=*/true},
};

// One spot in the game where an ad is shown. The variant is assigned before the start, goThere
// leads up to the button, and goOn proves afterwards that the game still takes input.
struct Place {
  const char* name;
  const char* variant;
  /// Up to the tap that asks for the ad; gives what the ad is worth, in gems.
  int (*goThere)(Stage&);
  const char* button;
  void (*goOn)(Stage&);  ///< by what a player would do next
};

int ShowVideoOffer(const char* name, const std::function<void()>& ask) {
  constexpr int GEMS = 10;
  Ads::OfferVideo(name);
  auto& rewards = RewardVideoManager::instance().GetRewardVideoConfig(name)->rewards;
  // Changes the loaded configuration in place, so it must come before ask. An offer without
  // rewards stays that way and has to be worth ten gems by other means, as Parcel does through its
  // loot odds.
  if (!rewards.empty()) rewards = {std::make_shared<ResourceReward>("Premium", GEMS)};
  ask();
  return GEMS;
}

/// A win whose window offers to pay once more what it has paid.
int Win(const char* video, const std::function<void()>& win) {
  Ads::OfferVideo(video);
  // The worth is measured as the difference the win makes, because the video pays that amount once
  // more.
  const int gems = AmountOf("Premium");
  win();
  return AmountOf("Premium") - gems;
}

void WinStoryLevel(Stage& stage) {
  auto& story = ProgressionManager::instance();
  Progress::GoTo({.world = 1, .scene = 3, .stage = 1});
  story.ResetRewardChestAmount(true);
  // Modify adds to the amount, hence the reset before it. With 900 required the chest stands at
  // 899, so that the win can fill it and pay its 7 gems.
  story.ModifyRewardChestAmount(story.GetRewardChestConfig(/*current=*/true)->amountRequired - 1, true);
  Crossword::Play(stage, Crossword::Draw("STONE/..N../.NET."));
  Crossword::Solve(stage);
}

void FindAWord(Stage& stage) {
  Crossword::WaitUntilPlayable(stage);
  // Solving a single word is enough to show that the board accepts input again.
  Crossword::Solve(stage, 1);
}

void TurnAPage(Stage& stage) {
  stage.Tap("MoreTab").Wait(1);
  EXPECT_TRUE(HomeScreen::GetActive()->GetPanel<MoreHomeScreenPanel>()->IsActive());
  // Goes back to where it began, so the next visit finds the home tab in front.
  stage.Tap("HomeTab").Wait(1);
}

const Place PLACES[] = {
    {"StoryWin", "Videos",
     [](Stage& stage) { return Win("CrossLevelCompleteBonus", [&] { WinStoryLevel(stage); }); },
     "WatchAdButton", FindAWord},
    {"BlitzResult", "Videos",
     [](Stage& stage) {
       BlitzManager::instance().SetHighLevel(Blitz::Period(), 1);
       Blitz::Play(stage);
       Blitz::FinishPlates(stage, 2);
       // The plates are finished before Win starts counting, so only what the end of the run pays
       // is measured.
       return Win("BlitzLevelCompleteBonus", [&] { Blitz::EndRun(stage); });
     },
     "WatchAdButton", [](Stage& stage) { stage.WaitFor<BlitzFeatureMenuCell>(); }},
    {"CheaperHints", "Videos",
     [](Stage& stage) {
       // The handler is called directly, which saves waiting for the button to appear.
       auto& screen = Crossword::Play(stage, Crossword::Draw("STONE/..N../.NET."));
       return ShowVideoOffer("HintCostReduction", [&] { screen.OnAdButtonClick(); });
     },
     "AcceptButton", FindAWord},
    {"Shop", "Videos",
     [](Stage& stage) {
       Home::Load(stage);
       return ShowVideoOffer("ShopDialogClose", [&] {
         DialogHelper::DisplayShopDialog({"Premium"}, "Test", /*hideCurrentDialog=*/false,
                                         /*closeAfterSuccessfulPurchase=*/false);
         stage.Wait(1);
         stage.Tap("ShopDialog/CloseButton");
       });
     },
     "AcceptButton", TurnAPage},
    {"Parcel", "Videos",
     [](Stage& stage) {
       UserManager::instance().SetAdHocAdsLootOddsIndex(0);  // ten gems
       // Each ending visits this place anew, so the offer must count as unseen again. The event
       // then announces the change before the home screen loads.
       AdHocVideoRewardManager::instance().SetAdHocVideRewardOfferViewed(false);
       AdHocVideoRewardManager::onActiveAdHocRewardStatusChange();
       Home::Load(stage);
       stage.Wait(1);
       return ShowVideoOffer("AdHocVideoReward", [&] { stage.Tap("VideoButton"); });
     },
     "AcceptButton", TurnAPage},
    {"BetweenLevels", "All",
     [](Stage& stage) {
       // Without videos the win has no offer to make, and the ad after NextButton is the one
       // tested. It pays nothing, so the worth is 0 for every ending.
       Ads::Service().hasVideos = false;
       SkipSeconds(300);
       WinStoryLevel(stage);
       return 0;
     },
     "NextButton", FindAWord},
    {"Errands", "All",
     [](Stage& stage) {
       SkipSeconds(86400);
       Home::Load(stage);
       Ads::PromoteOfferWall(stage);
       stage.Tap("PromoButton");
       return 10;
     },
     "AcceptButton", TurnAPage},
};

class AdEndings : public ModeFixture, public testing::WithParamInterface<Place> {
 protected:
  // Only amends the configuration. Starting is left to StartAtLevel30, since the variant has to be
  // assigned before the game starts.
  void SetUp() override {
    stage.Amend("data/config/ProgressionConfig.json", R"({ "rewardChestConfigs": [ { "amountRequired": 900,
        "reward": { "$type": "ResourceReward", "resourceName": "Premium", "amount": 7 } } ] })");
  }

  /// Up to the offer; gives what it is worth, in gems.
  int GoThere() {
    const int worth = GetParam().goThere(stage);
    stage.WaitFor(GetParam().button);
    stage.Wait(0.6f);
    return worth;
  }
  void StartAtLevel30() {
    AssignVariant("Ads", GetParam().variant);
    Start();
    Daily::Unlock(stage);
    Progress::GoToLevel(30);
  }

  /// With what waits in the inbox.
  static int GemsInHand() {
    // A reward may arrive as a letter instead of being paid directly. Counting both keeps the
    // tests independent of the route and catches a reward that comes by each of them.
    int gems = Gems();
    for (const auto& item : InboxManager::instance().unclaimedInboxItems())
      if (const auto* letter = dynamic_cast<const ResourceReward*>(item->reward.get()))
        gems += letter->amount;
    return gems;
  }
  static bool IsQuillAsking() { return ViewManager::instance().IsActiveDialog<NarratorConfirmDialog>(); }

  static StandInAd* FindAd() {
    for (const auto& root : World::Roots())
      if (auto* ad = root->GetComponent<StandInAd>(); ad && root->name != "StandInBanner") return ad;
    return nullptr;
  }

  /// What a player does who has all the time in the world.
  void LiveThrough(const Ending& ending) {
    // Starts as true when no sleep is wanted. The exchange below sets it at the first sight of an
    // ad, so the sleep happens at most once.
    bool hasSlept = !ending.isSleptOver;
    float secondsOpen = 0;
    for (float seconds = 0; seconds < ending.seconds; seconds += 0.5f) {
      stage.Wait(0.5f);
      const Ref<StandInAd> ad = FindAd();
      // Falls back to 0 when the ad is gone, so the checks for 2 also keep a null ad from being
      // used. Steps of 0.5 add up without rounding, which makes the exact comparison work.
      secondsOpen = ad ? secondsOpen + 0.5f : 0;
      if (ad && !std::exchange(hasSlept, true)) SleepOverNight();
      // Only an ad without a countdown has its reward taken by hand, and only if the player is not
      // leaving early. This must precede the tap on the close button.
      if (secondsOpen == 2 && !ending.isClosedEarly && ad->seconds == 0) stage.Tap("Shells/Take").Wait(0.2f);
      if (secondsOpen == 2 && (ending.isClosedEarly || ad->seconds == 0))
        stage.Tap(*ad->Owner().Find("Window/CloseButton"));
      if (!ad && IsQuillAsking()) stage.Tap("AcceptButton");
    }
    stage.Tap(Vector2{2, 2}).Wait(1);  // beside everything: is anybody there?
    while (IsQuillAsking()) stage.Tap("AcceptButton").Wait(1);
  }
  void SleepOverNight() {
    stage.Pause();
    SleepFor(60);
    // The calendar jumps nine hours while the game is still paused, so the game meets the new time
    // only on waking.
    SkipSeconds(9 * 3600);
    stage.Resume();
  }
};

TEST_P(AdEndings, AllLetThePlayerGoOnAndPayOnceForWhatWasWatched) {
  const Place& place = GetParam();
  StartAtLevel30();
  // All endings run in one session, so whatever one of them leaves behind, such as a late answer
  // or a muted mixer, spoils the next.
  for (const Ending& ending : ENDINGS) {
    SCOPED_TRACE(ending.name);
    const int worth = GoThere();
    // Read after reaching the offer, so that the gems of the win itself do not count as the ad's.
    const int gems = GemsInHand();
    Ads::Service().mishap = ending.mishap;
    Ads::Service().lateness = ending.lateness;
    stage.Tap(place.button);
    LiveThrough(ending);
    // For the shop offer of 10 gems, watching gives gems + 10 even if the end is reported twice,
    // and a refusal leaves gems as it was.
    EXPECT_EQ(GemsInHand(), gems + (ending.isPaid ? worth : 0));
    EXPECT_FALSE(AdPlatformManager::instance().IsShowingAd());
    EXPECT_TRUE(ViewManager::instance().IsMainCameraActive());
    for (const char* volume : {"MusicVolume", "EffectsVolume"})
      EXPECT_NE(Mixer::Volume(volume), AudioManager::VOLUME_MUTE) << volume;
    // Reset before going on, so that ads met on the way to the next place behave normally.
    Ads::Service().mishap = Mishap::None;
    place.goOn(stage);
  }
}

INSTANTIATE_TEST_SUITE_P(Places, AdEndings, testing::ValuesIn(PLACES),
                         [](const auto& info) { return info.param.name; });

// --- under a video whose reward has been reported, and which is still open

class WatchedVideos : public AdEndings {
 protected:
  // Stalling keeps the service silent, so the test fires the events itself, one in each frame, and
  // stops before the closing one. The events are passed by reference, since a copy would not be
  // the service's own event.
  void WatchUpToTheReward() {
    Ads::Service().mishap = Mishap::Stall;
    stage.Tap(GetParam().button);
    stage.Frame(std::ref(Ads::Service().rewardedVideoOpenedEvent));
    stage.Frame(std::ref(Ads::Service().rewardedVideoRewardedEvent));
  }
  void Close() {
    stage.Frame(std::ref(Ads::Service().rewardedVideoClosedEvent));
    Ads::Service().mishap = Mishap::None;
  }
};

TEST_P(WatchedVideos, WhatTheyPayOutlivesTheGameAndItsShowWaitsForTheirEnd) {
  StartAtLevel30();
  const int worth = GoThere();
  int gems = GemsInHand();
  WatchUpToTheReward();
  const Ref<BaseScreen> screen = ViewManager::instance().activeScreen();
  stage.Wait(5);
  // Five seconds after the reward the old screen must still exist and no loading may have begun,
  // because the open video covers everything.
  EXPECT_TRUE(screen && !ViewManager::instance().loadingScreen()) << "nobody would see what comes next";
  Close();
  // Only the seconds matter here: the defaults mean no sleep and no early closing.
  LiveThrough({.seconds = 3});
  EXPECT_EQ(GemsInHand(), gems + worth);
  GetParam().goOn(stage);

  GoThere();
  gems = GemsInHand();
  WatchUpToTheReward();
  // The reward has been reported but the video is still open when the game dies.
  Kill();
  Start();
  // The service reports the same reward again after the restart. Together with the report before
  // the end it must come to one payment, not two and not none.
  stage.Frame(std::ref(Ads::Service().rewardedVideoRewardedEvent));
  Close();
  stage.Wait(1);
  EXPECT_EQ(GemsInHand(), gems + worth);
}

// The first six places only, which leaves out Errands. A place added or moved in the table changes
// this selection.
INSTANTIATE_TEST_SUITE_P(Places, WatchedVideos, testing::ValuesIn(PLACES, PLACES + 6),
                         [](const auto& info) { return info.param.name; });

// --- against the clock

struct Run {
  const char* name;
  void (*begin)(Stage&);
  float (*secondsLeft)();
  void (*runOut)(Stage&);
};
const Run RUNS[] = {
    {"Blitz", [](Stage& stage) { Blitz::Play(stage); }, [] { return Blitz::Screen().remainingTime(); },
     [](Stage& stage) { Blitz::EmptyClock(stage); }},
    {"TimedRun",
     [](Stage& stage) {
       TimedRun::Begin(stage, 1);
       TimedRun::WaitForTheClock(stage);
     },
     [] { return World::Find<TimedCrossLevelScreen>()->clock().secondsRemaining(); }, TimedRun::RunOutOfTime},
};

class AdsInARun : public ModeFixture, public testing::WithParamInterface<Run> {
 protected:
  void SetUp() override {
    // The hint offer needs just two idle seconds and no misspelled word, so the three seconds
    // waited in the last test would bring it up if the clock did not forbid it.
    stage.Amend("data/config/CrossLevelsConfig.json",
                R"({ "hintCostReductionConfig": { "minIdleTime": 2, "minMisspelledWords": 0 } })");
    Start();
    Daily::Unlock(stage);
    Progress::GoToLevel(100);
    Ads::OfferVideo("ShopDialogClose");
    Ads::OfferVideo("HintCostReduction");
  }
  // Closing the shop is an occasion for a video offer, which makes it a probe for whether offers
  // are held back.
  void LeaveTheShop() {
    DialogHelper::DisplayShopDialog({"Premium"}, "Test", /*hideCurrentDialog=*/false,
                                    /*closeAfterSuccessfulPurchase=*/false);
    stage.Wait(1);
    stage.Tap("ShopDialog/CloseButton").Wait(1);
  }
  static bool IsPlateFree() { return !ViewManager::instance().activeDialog(); }
};

TEST_P(AdsInARun, OneThatComesFarTooLateStopsTheClockAndNothingIsSaidAboutIt) {
  Ads::Service().mishap = Mishap::AnswerLate;
  // Twice the longest wait: the game has given up on the ad well before it opens.
  Ads::Service().lateness = 2 * AdCourse::MAX_WAIT;
  // Asked for before the run begins, so that the ad opens in the middle of it.
  ASSERT_TRUE(RewardVideoManager::instance().TryDisplayRewardVideo("ShopDialogClose"));
  GetParam().begin(stage);
  // Ends only when the ad opens; until then no dialog may tell the player that it failed.
  while (!AdPlatformManager::instance().IsAdOpen()) {
    EXPECT_TRUE(IsPlateFree());
    stage.Wait(0.1f);
  }

  const float secondsLeft = GetParam().secondsLeft();
  stage.Wait(1);
  stage.Pause();
  SleepFor(20);
  stage.Resume().WaitUntil([] { return !AdPlatformManager::instance().IsAdOpen(); }, "its end");
  // The open ad and the 20 seconds asleep may cost 0.2 seconds at most. The check after it shows
  // that the clock runs again: three seconds later about three are gone.
  EXPECT_GE(GetParam().secondsLeft(), secondsLeft - 0.2f);
  stage.Wait(3);
  EXPECT_NEAR(GetParam().secondsLeft(), secondsLeft - 3, 1);
}

/// Before the game wakes, or in its first frame.
TEST_P(AdsInARun, OneThatPutsTheGameToSleepStopsTheClockThoughItIsHeardOfAfterwards) {
  GetParam().begin(stage);
  for (const bool isAwake : {false, true}) {
    SCOPED_TRACE(isAwake);
    Ads::Service().mishap = Mishap::Stall;
    ASSERT_TRUE(RewardVideoManager::instance().TryDisplayRewardVideo("ShopDialogClose"));
    const float secondsLeft = GetParam().secondsLeft();
    stage.Pause();
    SleepFor(30);
    // Opening and closing both arrive in the single frame around waking, so the ad is never seen
    // open for any length of time. The flag decides whether the world resumes before or after
    // them.
    stage.Frame([&] {
      if (isAwake) World::Pause(false);
      Ads::Service().rewardedVideoOpenedEvent();
      Ads::Service().rewardedVideoClosedEvent();
      if (!isAwake) World::Pause(false);
    });
    stage.Wait(2);
    // Only the two seconds waited may be missing. Had the 30 seconds asleep been counted, the
    // result would be far outside the tolerance of 1.
    EXPECT_NEAR(GetParam().secondsLeft(), secondsLeft - 2, 1);
  }
}

TEST_P(AdsInARun, NothingThatTakesTimeIsOfferedOrToldBeforeTimeIsUp) {
  GetParam().begin(stage);
  LeaveTheShop();
  EXPECT_TRUE(IsPlateFree());
  // A failure the player would otherwise be told about; during the run it has to pass in silence.
  Ads::Service().offerWallCreditsFailedEvent(std::nullopt);
  stage.Wait(3);
  EXPECT_TRUE(IsPlateFree());
  // Not every mode need have this screen, so the button is checked only where it is found.
  if (const auto* crossword = World::Find<BaseCrossLevelScreen>())
    EXPECT_FALSE(crossword->adButton->IsActive());

  // The same probe now has to bring up the offer, which shows that the running clock was what held
  // it back.
  GetParam().runOut(stage);
  LeaveTheShop();
  EXPECT_TRUE(ViewManager::instance().IsActiveDialog<NarratorConfirmDialog>()) << "there it helps";
}

INSTANTIATE_TEST_SUITE_P(Runs, AdsInARun, testing::ValuesIn(RUNS),
                         [](const auto& info) { return info.param.name; });

}  // namespace
