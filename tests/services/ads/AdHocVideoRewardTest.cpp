/*
 * Plays the ad hoc video offer through its life: it waits unseen, runs out or is paid for, cools
 * down and comes again. Look opens the offer, which starts its period, and HasOfferAt moves the
 * clock, has the manager update and asks whether an offer stands. The tests note the start or the
 * payout and probe the seconds on both sides of each limit.
 */
#include "engine/text/Label.h"
#include "services/ads/AdHocVideoRewardFeatureButton.h"
#include "services/ads/AdHocVideoRewardManager.h"
#include "services/ads/AdsFixture.h"

using testing::HasSubstr;

namespace {

class AdHocVideoReward : public AdsFixture {
 protected:
  void SetUp() override {
    // An offer that is opened at start and left alone ends at start + 600, and the next comes at
    // start + 600 + 3600 = start + 4200.
    stage.Amend("data/config/AdHocVideoRewardConfig.json",
                R"({ "offerPeriod": 600, "cooldownPeriod": 3600 })");
    StartAtLevel30("Videos");
    User().SetAdHocAdsLootOddsIndex(0);  // ten gems
    AdHocVideoRewardManager::onActiveAdHocRewardStatusChange();
  }
  static AdHocVideoRewardManager& Offers() { return AdHocVideoRewardManager::instance(); }
  // The time is absolute and may lie in the past, as the skip can be negative. The clock stays
  // where it was moved.
  static bool HasOfferAt(int64_t time) {
    SkipSeconds(time - ServerTime());
    Offers().TryUpdateAdHocRewardState();
    return Offers().HasActiveLootOdds();
  }
  bool IsButtonShown() const { return stage.Find("VideoButton").IsActive(); }
  void Look() { stage.Tap("VideoButton").Wait(0.6f); }
};

TEST_F(AdHocVideoReward, WaitsForTheFirstLookThenRunsOutAndComesAgain) {
  EXPECT_TRUE(HasOfferAt(ServerTime() + 100'000));
  EXPECT_FALSE(stage.Find("VideoButton/Timer").IsActive());
  Look();
  const int64_t start = Offers().GetOfferPeriodStartTimestamp();
  EXPECT_THAT(QuillSays(), HasSubstr("for 10m"));

  // Ten seconds are left, which is two digits; the wait brings the timer down to the single digit
  // in the pattern.
  EXPECT_TRUE(HasOfferAt(start + 590));
  stage.Wait(2.1f);
  EXPECT_THAT(stage.Find<Label>("VideoButton/Timer").GetText(), testing::MatchesRegex("[0-9]s"));
  EXPECT_TRUE(HasOfferAt(start + 599));
  SkipSeconds(1);
  stage.Find<AdHocVideoRewardFeatureButton>("VideoButton").Refresh();
  EXPECT_EQ(stage.Find<Label>("VideoButton/Timer").GetText(), "");
  EXPECT_FALSE(HasOfferAt(start + 900));
  stage.Wait(2);
  EXPECT_EQ(QuillSays(), "") << "the dialog closes by itself";
  EXPECT_FALSE(IsButtonShown());

  EXPECT_FALSE(HasOfferAt(start + 4199));
  // The manager is not told to update this time: the game must bring the offer back by itself.
  SkipSeconds(1);
  stage.Wait(1.1f);
  EXPECT_TRUE(IsButtonShown());
  EXPECT_FALSE(Offers().GetAdHocVideRewardOfferViewed());
}

TEST_F(AdHocVideoReward, PaysOnlyForAWholeVideoAndCoolsDownFromThen) {
  const int gems = Gems();
  Ads::Service().hasVideos = false;
  Look();
  stage.Tap("AcceptButton").Wait(1);
  EXPECT_THAT(QuillSays(), HasSubstr("no video"));
  stage.Tap("AcceptButton").Wait(1);

  Ads::Service().hasVideos = true;
  Look();
  stage.Tap("AcceptButton");
  Ads::SkipVideo(stage);
  EXPECT_EQ(Gems(), gems);

  Look();
  stage.Tap("AcceptButton");
  Ads::WatchVideo(stage);
  // The cooldown counts from the payout and not from the look, so the next offer is due at granted
  // + 3600.
  const int64_t granted = ServerTime();
  EXPECT_EQ(Gems(), gems + 10);
  EXPECT_THAT(QuillSays(), HasSubstr("10"));
  EXPECT_FALSE(IsButtonShown());
  EXPECT_FALSE(HasOfferAt(granted + 3599));
  EXPECT_TRUE(HasOfferAt(granted + 3600));
}

TEST_F(AdHocVideoReward, GoesOnWhenThePhoneHasSleptOverTheVideo) {
  Look();
  stage.Tap("AcceptButton").WaitFor("StandInVideo");
  // This outlasts 600 + 3600 seconds, so the offer is replaced while its video is still open.
  SkipSeconds(10'000);
  stage.Wait(1.1f);
  ASSERT_FALSE(Offers().GetAdHocVideRewardOfferViewed()) << "the next offer has come meanwhile";
  Ads::WatchVideo(stage);
  EXPECT_TRUE(Offers().HasActiveLootOdds());
}

TEST_F(AdHocVideoReward, ComesAgainAfterThePhonesDateWasWrong) {
  constexpr int YEAR = 365 * 86400;
  SkipSeconds(YEAR);
  Look();
  stage.Tap("AcceptButton");
  Ads::WatchVideo(stage);
  stage.Tap("AcceptButton").Wait(1);
  EXPECT_FALSE(HasOfferAt(ServerTime() - 10));
  // The cooldown now begins a year ahead of the clock, and must not hold the offer back until
  // then.
  EXPECT_TRUE(HasOfferAt(ServerTime() - YEAR));

  Look();
  EXPECT_FALSE(HasOfferAt(ServerTime() + 900));
}

TEST_F(AdHocVideoReward, RunsOutAlsoWhenTheDateWasSetBackAfterItCame) {
  Look();
  stage.Tap("AcceptButton");
  Ads::WatchVideo(stage);
  const int64_t granted = ServerTime();
  stage.Tap("AcceptButton").Wait(1);
  ASSERT_TRUE(HasOfferAt(granted + 3600));
  ASSERT_TRUE(HasOfferAt(granted - 1800));

  Look();
  EXPECT_FALSE(HasOfferAt(ServerTime() + 600));
}

TEST_F(AdHocVideoReward, RunsOutAlsoInASaveWhereItWasOpenedBeforeItsCooldownBegan) {
  Look();
  const int64_t start = Offers().GetOfferPeriodStartTimestamp();
  // The cooldown starts inside the offer period here. Counted from there it would end at start +
  // 3660, but the next offer is due at start + 4200.
  Offers().SetCooldownPeriodStartTimestamp(start + 60);
  EXPECT_TRUE(HasOfferAt(start + 599));
  EXPECT_FALSE(HasOfferAt(start + 4199));
  EXPECT_TRUE(HasOfferAt(start + 4200));
  EXPECT_FALSE(Offers().GetAdHocVideRewardOfferViewed());
}

TEST_F(AdHocVideoReward, SurvivesARestartAndIsReplacedWhenBothPeriodsHavePassed) {
  Look();
  stage.Quit().Start();
  EXPECT_EQ(User().GetAdHocAdsLootOddsIndex(), 0);
  EXPECT_TRUE(Offers().GetAdHocVideRewardOfferViewed());

  stage.Quit();
  // The time passes while the game is down, so the start itself has to replace the offer.
  SkipSeconds(4200);
  stage.Start();
  EXPECT_TRUE(Offers().HasActiveLootOdds());
  EXPECT_FALSE(Offers().GetAdHocVideRewardOfferViewed());
  EXPECT_EQ(Offers().GetCooldownPeriodStartTimestamp(), 0);
}

}  // namespace
