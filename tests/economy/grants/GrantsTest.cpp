/*
 * Checks gifts that are given at a start of the game, each announced by a message. A config is
 * provided first and read by the next start, so most steps are a Relaunch or a Quit and Start
 * followed by a look at the message and the balances. A grant with a TimerPrerequisite of period 0
 * comes once for good, and one without prerequisites comes at each start.
 */
#include "crossword/level/ProgressionManager.h"
#include "economy/EconomyFixture.h"
#include "stage/Expect.h"
#include "ui/home/Home.h"

using testing::HasSubstr;

using Grants = EconomyFixture;

TEST_F(Grants, ComeOneAfterAnotherAndNoneTwiceInAStart) {
  Start();
  stage.Frame();  // in which this start finds none to give
  // The null entry and the grant without rewards must be passed over without a message or a stop
  // to those after them.
  Provide("GrantsConfig", R"({ "grants": [ null, { "name": "Empty" },
    { "name": "WelcomeBack", "prereqs": [{ "$type": "TimerPrerequisite", "key": "WelcomeBack", "period": 0 }],
      "narrator": { "narratorName": "Default", "narratorState": "Sad" },
      "rewards": [{ "$type": "ResourceReward", "resourceName": "Premium", "amount": 7 }, { "$type": "ItemReward", "name": "Hint" }] },
    { "name": "Always", "rewards": [{ "$type": "ResourceReward", "resourceName": "Coin", "amount": 1 }] } ] })");
  Relaunch();
  EXPECT_THAT(Message(), testing::ContainsRegex("7, 1.*Hint"));
  // The second grant is not even applied while the first message is open.
  EXPECT_EQ(AmountOf("Coin"), 0);
  Accept();
  EXPECT_THAT(Message(), HasSubstr("Always"));
  Accept();
  EXPECT_EQ(Message(), "");
  EXPECT_EQ(AmountOf("Coin"), 1);
  EXPECT_EQ(Rows("Grant").at(0)["resources_summary"].ToText(), "+7 Premium, +1 Hint");

  Relaunch();
  EXPECT_EQ(AmountOf("Premium"), 7);
  // Always has come again with this start, while WelcomeBack has left Premium at 7.
  EXPECT_EQ(AmountOf("Coin"), 2);
}

TEST_F(Grants, WhatComesOnceComesOnceWhateverTheDateSays) {
  Provide("GrantsConfig", R"({ "grants": [{ "name": "WelcomeBack",
    "prereqs": [{ "$type": "TimerPrerequisite", "key": "WelcomeBack", "period": 0 }],
    "rewards": [{ "$type": "ResourceReward", "resourceName": "Premium", "amount": 7 }] }] })");
  Start();
  // The steps add up: two minutes back, then 400 days further back, a start at the same time, and
  // at last about 400 days ahead of the first start.
  for (const int64_t skipped : {-60, -60, -400 * 86400, 0, 800 * 86400}) {
    stage.Quit();
    // The clock moves while the game is closed, so the next start is the first to see the new
    // date.
    SkipSeconds(skipped);
    stage.Start();
    EXPECT_EQ(AmountOf("Premium"), 7) << skipped;
  }
}

TEST_F(Grants, CanAllBeSwitchedOff) {
  // Prerequisites at the top level hold for the whole list; this grant has none of its own and
  // would otherwise come.
  Provide("GrantsConfig", R"({ "prereqs": [{ "$type": "DisabledPrerequisite" }],
    "grants": [{ "name": "Always", "rewards": [{ "$type": "ItemReward", "name": "Hint" }] }] })");
  Start();
  EXPECT_EQ(CountOf("Hint"), 0);
}

TEST_F(Grants, ComeAfterTheComicOfANewStageAndAreNotLostToWhoeverLeavesBefore) {
  Start();
  stage.Frame();  // in which this start finds none to give
  Provide("GrantsConfig", R"({ "grants": [
    { "name": "WelcomeBack", "prereqs": [{ "$type": "TimerPrerequisite", "key": "WelcomeBack", "period": 0 }],
      "rewards": [{ "$type": "ItemReward", "name": "Hint" }] } ] })");
  // Saved at once, because the new stage has to outlast the relaunches below.
  ProgressionManager::instance().SetRevealStage(true, /*saveUser=*/true);
  // Leaving during the comic twice shows that the grant is not marked as given before it is
  // applied.
  for (int start = 0; start < 2; ++start) {
    Relaunch();
    Home::WaitForComic(stage);
    EXPECT_EQ(Message(), "");
    EXPECT_EQ(CountOf("Hint"), 0);
  }
  Home::ReadComic(stage);
  stage.Wait(2);
  EXPECT_EQ(Message(), "");
  // Reading the comic is not enough; the grant comes when the home screen is loaded afterwards.
  Home::Load(stage);
  EXPECT_THAT(Message(), HasSubstr("Hint"));
  EXPECT_EQ(CountOf("Hint"), 1);
}
