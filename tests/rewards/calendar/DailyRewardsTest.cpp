/*
 * Takes the daily rewards through claims, pauses, changes of version and their dialog, on a config
 * of three days that pay 1, 10 and 100 Premium. From a purse of zero the balance thus tells which
 * days were paid: 112 is a full round and the first day again. The manager sleeps after the home
 * screen has started, so tests that claim call StartByHand first and then move the clock.
 */
#include "economy/Economy.h"
#include "engine/text/Label.h"
#include "rewards/calendar/DailyRewardManager.h"
#include "rewards/calendar/DailyRewardsDialog.h"
#include "rewards/calendar/DailyRewardsFeatureBadge.h"
#include "save/SessionFixture.h"
#include "ui/home/Home.h"
#include "ui/home/MoreHomeScreenPanel.h"

namespace {

// In seconds, and equal to the period in the config below; the two have to change together.
constexpr int DAY = 86400;

class Calendar : public SessionFixture {
 protected:
  static DailyRewardManager& Manager() { return DailyRewardManager::instance(); }

  void SetUp() override {
    // Provided before the home screen starts, so that the game loads these three days.
    stage.Provide("data/config/DailyRewardsConfig.json", R"({ "version": 2, "period": 86400, "rewards": [
        { "$type": "ResourceReward", "resourceName": "Premium", "amount": 1 },
        { "$type": "ResourceReward", "resourceName": "Premium", "amount": 10 },
        { "$type": "ResourceReward", "resourceName": "Premium", "amount": 100 }] })");
    Home::Start(stage);
    SetAmount("Premium", 0);
  }

  /// A letter for each day: claimed, next, or to come.
  static std::string Days(const DailyRewardsDialog& dialog) {
    std::string days;
    // The claimed panel is asked first, so a cell that shows both panels counts as claimed. After
    // the first claim of three days the result is "cn.".
    for (const auto& cell : dialog.GetCells())
      days += cell->claimedPanel->IsActive() ? 'c' : cell->selectedPanel->IsActive() ? 'n' : '.';
    return days;
  }
};

TEST_F(Calendar, SleepsUntilItsStepsAreRun) {
  Home::Open<MoreHomeScreenPanel>(stage);
  EXPECT_FALSE(stage.Find("DailyRewardsButton").IsActive());
  EXPECT_FALSE(Manager().CanClaim() || Manager().TryDisplayInterstitialDialog("Test"));
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

TEST_F(Calendar, PaysADayEachPeriodWaitsForThePlayerAndBeginsAgain) {
  StartByHand<DailyRewardManager>(stage);
  // Each pair is a pause and the balance after the claim that follows it. One second short of a
  // day pays nothing, and the missing second then brings 10. Nine days away skip no reward: the
  // next is still the 100. A claim right after it is refused, and a day later the round begins
  // again with 1.
  for (const auto& [pause, gems] :
       {std::pair(0, 1), {DAY - 1, 1}, {1, 11}, {9 * DAY, 111}, {0, 111}, {DAY, 112}}) {
    SkipSeconds(pause);
    Manager().TryClaimReward("Test");
    EXPECT_EQ(AmountOf("Premium"), gems) << pause;
  }
  EXPECT_EQ(CountLogged("Cannot claim reward."), 2);
  Settle();
  // The third claim, which paid 100, reports day 2, so the event counts from 0.
  EXPECT_EQ(Events("player_claimed_daily_rewards").at(2).body["Day"].ToInt(), 2);
}

TEST_F(Calendar, AClaimOnAPhoneWhoseDateWasAYearAheadDoesNotCloseItForThatYear) {
  StartByHand<DailyRewardManager>(stage);
  // A last claim dated a year ahead is put down to a wrong clock and does not block. Half a day
  // ahead is less than a period and still does.
  for (const auto& [ahead, canClaim] : {std::pair(365 * DAY, true), {DAY / 2, false}}) {
    User().SetTimer("DailyReward", ServerTime() + ahead);
    EXPECT_EQ(Manager().CanClaim(), canClaim) << ahead;
  }
}

TEST_F(Calendar, ANewVersionGivesWhoHasFinishedTheLastDayAgain) {
  // Days count from 0, so 2 is the last of three. Under an older version a finished 2 gives day 2
  // again, and 7, beyond the end, is brought back to 2; an unfinished 0 goes on to 1. With the
  // version unchanged, 2 wraps round to 0.
  const struct {
    int version, lastDay, nextDay;
  } cases[] = {{1, 2, 2}, {1, 7, 2}, {1, 0, 1}, {2, 2, 0}};
  StartByHand<DailyRewardManager>(stage);
  for (const auto& [version, lastDay, nextDay] : cases) {
    Manager().SetRewardTimer(1);
    Manager().SetRewardCounter(lastDay);
    Manager().SetVersionCounter(version);
    // Reset reads the three values set above, so it has to run after them; it also stores the
    // current version.
    Manager().StartRoutine(Manager().Reset(/*initialize=*/true));
    EXPECT_EQ(Manager().GetNextClaimDay(), nextDay) << version << ' ' << lastDay;
    EXPECT_EQ(User().GetCounter("DailyRewardVersion"), Manager().GetVersion());
  }
}

TEST_F(Calendar, TheDialogTicksOffItsDays) {
  StartByHand<DailyRewardManager>(stage);
  Home::Open<MoreHomeScreenPanel>(stage);
  const auto& badge = stage.Find<DailyRewardsFeatureBadge>("DailyRewardsButton/BadgeCorner");
  stage.WaitUntil([&] { return badge.badgeCount() == 1; }, "the badge");
  const auto& dialog = stage.Tap("DailyRewardsButton").WaitFor<DailyRewardsDialog>();

  // What the cells show after each claim. The third completes the round, so instead of three
  // claimed days the calendar shows a fresh one.
  for (const char* days : {"cn.", "ccn", "n.."}) {
    stage.Wait(1.1f);
    EXPECT_FALSE(dialog.timerPanel->IsActive());
    stage.Tap(*dialog.claimButton).Wait(0.1f);
    EXPECT_EQ(Days(dialog), days);
    EXPECT_TRUE(dialog.timerPanel->IsActive() && !dialog.claimButton->IsInteractable());
    EXPECT_EQ(badge.badgeCount(), 0);
    SkipSeconds(DAY);
  }
}

TEST_F(Calendar, OfferedUnaskedItClosesWithTheClaim) {
  ASSERT_TRUE(StartByHand<DailyRewardManager>(stage).TryDisplayInterstitialDialog("Test"));
  // The time is noted when the dialog is offered, before anything is claimed.
  EXPECT_EQ(User().GetTimer("DailyRewardInterstitialSeen"), ServerTime());
  stage.Wait(0.5f);
  stage.Tap("ClaimButton").Wait(0.5f);
  // Opened with the button, the dialog stays after a claim; offered by the game, it closes itself.
  EXPECT_FALSE(World::Find<DailyRewardsDialog>());
  EXPECT_EQ(AmountOf("Premium"), 1);
}

}  // namespace
