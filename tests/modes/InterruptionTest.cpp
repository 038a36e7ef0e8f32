// What the session does by itself while somebody plays: it waits for the end of a run against the clock.
#include "crossword/screen/Crossword.h"
#include "engine/text/Label.h"
#include "modes/ModeFixture.h"
#include "modes/blitz/Blitz.h"
#include "modes/blitz/BlitzManager.h"
#include "modes/blitz/BlitzPeriodModel.h"
#include "modes/blitz/screen/BlitzLevelCompleteDialog.h"
#include "modes/blitz/screen/BlitzLevelScreen.h"
#include "modes/timed/TimedCrossLevelOverDialog.h"
#include "modes/timed/TimedCrossLevelScreen.h"
#include "modes/timed/TimedRun.h"

namespace {

// Puts a fault between the player and the backend during play. Logins counts the requests sent, so
// a test takes the number beforehand and compares it later.
struct Interruption : ModeFixture {
  /// The player puts the phone aside, and comes back to a backend that refuses everything.
  void WakeUpTo(Code refusal) {
    stage.Pause();
    // Set while the game is paused, so that even the first request after waking is refused.
    Server().OnAny().Refuse(refusal);
    stage.Resume();
  }
  static int Logins() { return Server().CountSent<LoginWithCustomIdRequest>(); }
};

// A name for the test and the way to get there from a fresh start. The ways capture nothing, so
// plain function pointers can hold them.
struct Place {
  const char* name;
  void (*go)(Stage&);
};
const Place PLACES[] = {
    {"Home", [](Stage& stage) { Home::SkipOpening(stage); }},
    {"Level", [](Stage& stage) { Crossword::Play(Home::SkipOpening(stage)); }},
    {"Blitz", [](Stage& stage) { Blitz::Play(stage); }},
    {"TimedRun",
     [](Stage& stage) {
       TimedRun::Begin(Home::SkipOpening(stage), 1);
       TimedRun::WaitForTheClock(stage);
     }},
};

struct GapInTheNetwork : Interruption, testing::WithParamInterface<Place> {};

// The backend refuses for 8 seconds and then has 12 to be reached again. The player must keep the
// same screen, without a dialog or a new login.
TEST_P(GapInTheNetwork, OfEightSecondsPassesUnseen) {
  Start();
  GetParam().go(stage);
  // Holds on to the very screen, so the check below fails if another one has taken its place.
  const Ref<BaseScreen> screen = ViewManager::instance().activeScreen();
  const int logins = Logins();
  WakeUpTo(Code::ConnectionError);
  // Changed while nothing can be saved; it has to reach the backend later without the player's
  // help.
  User().SetCounter("Changes", 1);
  stage.Wait(8);
  Server().Recover();
  stage.Wait(12);
  EXPECT_TRUE(screen);
  EXPECT_FALSE(ViewManager::instance().activeDialog());
  EXPECT_EQ(Logins(), logins);
  EXPECT_EQ(StoredCounter("Changes"), 1);
}

INSTANTIATE_TEST_SUITE_P(Places, GapInTheNetwork, testing::ValuesIn(PLACES),
                         [](const auto& info) { return info.param.name; });

// The gap of 20 seconds falls inside the run. A level solved after it must still pay, and the run
// must end with its usual dialog.
TEST_F(Interruption, ATimedRunIsPlayedToItsEndThroughALongGap) {
  Start();
  TimedRun::Begin(Home::SkipOpening(stage), 1);
  TimedRun::WaitForTheClock(stage);
  const int gems = Gems();
  WakeUpTo(Code::ConnectionError);
  stage.Wait(20);
  Server().Recover();
  Crossword::Solve(stage);
  TimedRun::WaitForTheClock(stage);
  TimedRun::RunOutOfTime(stage);
  EXPECT_GT(Gems(), gems);
  Settle();  // without an alert, since the backend has everything again
  EXPECT_TRUE(ViewManager::instance().IsActiveDialog<TimedCrossLevelOverDialog>());
}

TEST_F(Interruption, ABlitzGoesOnAfterANightInWhichTheLoginExpired) {
  Start();
  Blitz::Play(stage);
  const int logins = Logins();
  const int64_t period = Blitz::Period();
  WakeUpTo(Code::ExpiredAuthToken);
  stage.Wait(10);
  Blitz::FinishPlates(stage, 1);
  Blitz::EndRun(stage);
  const int level = BlitzManager::instance().GetHighLevel(period);
  // One round of plates finished leads from level 1 to level 2.
  EXPECT_EQ(level, 2);
  stage.Wait(10);
  // The run is over, but its result is still open, so the expired login has to wait.
  EXPECT_EQ(Logins(), logins);

  Server().Recover();
  // Now only one save is refused, so the login that follows it can succeed.
  Server().On<UpdateUserDataRequest>().Refuse(Code::ExpiredAuthToken).Times(1);
  ViewManager::instance().LoadScreen<HomeScreen>(nullptr, false, false);
  // Gives the session something to save; the refusal of that save brings on the login.
  User().SetCounter("Changes", 1);
  stage.WaitUntil([&] { return Logins() > logins; }, "the login");
  Settle();
  // The run was played without a valid login and must still count after the new one.
  EXPECT_EQ(BlitzManager::instance().GetHighLevel(period), level);
}

TEST_F(Interruption, WhoPlaysOneBlitzAfterTheOtherLogsInAnewBeforeTheNext) {
  Start();
  Blitz::Play(stage);
  const int logins = Logins();
  Server().On<UpdateUserDataRequest>().Refuse(Code::ExpiredAuthToken).Times(1);
  Blitz::FinishPlates(stage, 1);
  auto& result = Blitz::EndRun(stage);
  // Read from the dialog now, because the tap below leaves it.
  const int score = std::stoi(result.scoreLabel->GetText());
  stage.Wait(20);
  EXPECT_EQ(Logins(), logins) << "the result is still to be seen";

  // Asking for the next run is the moment at which the login may happen; it leads home instead of
  // into a second run.
  stage.Tap(*result.nextLevelButton);
  stage.WaitUntil([&] { return Logins() > logins; }, "the login", 2);
  Settle();
  EXPECT_TRUE(HomeScreen::GetActive());
  const auto saved = UserModel::Deserialize(Stored("user"));
  // Checked in the backend's copy, so the score was not merely kept on the device.
  EXPECT_EQ(saved->blitzPeriods.at(Blitz::Period())->totalScore, score);
}

// The countdown is still showing, so the run has not begun to count. The login may break it off at
// once, and the ticket already taken is given back: 2 before, 2 after.
TEST_F(Interruption, BeforeTheClockOfATimedRunStartsTheTicketComesBack) {
  Start();
  TimedRun::Begin(Home::SkipOpening(stage), 2);
  stage.WaitFor("TimedCountdownDialog");
  const int logins = Logins();
  Server().On<UpdateUserDataRequest>().Refuse(Code::ExpiredAuthToken).Times(1);
  // Sends the save that is to be refused without waiting for the next regular one.
  Session().SaveUserImmediately();
  stage.WaitUntil([&] { return Logins() > logins; }, "the login", 2);
  Settle();
  EXPECT_EQ(AmountOf("TimedCrossToken"), 2);
}

TEST_F(Interruption, WhoSignsInTwiceDuringARunIsLinkedOnce) {
  Start();
  Blitz::Play(stage);
  const auto signIn = [&](auto mishap) {
    // Takes away the mishap of the sign-in before, so that each has just its own.
    Server().Recover();
    mishap(Server().On<LinkHarbindaRequest>());
    Accounts().SignIn("Ann");
    stage.Wait(1);
  };
  signIn([](auto& link) { link.Refuse(Code::InternalError); });
  // The second request is answered late, by the length of the pause before a retry. A retry of the
  // first in that time would be a third request.
  signIn([](auto& link) { link.Delay(SessionAlerts::RETRY_PAUSE); });
  stage.Wait(2 * SessionAlerts::RETRY_PAUSE);
  // One refused and one delayed; nothing more after twice the pause.
  EXPECT_EQ(Server().CountSent<LinkHarbindaRequest>(), 2);
}

TEST_F(Interruption, ARenewedTicketOfThePublisherWaitsForTheEndOfTheRun) {
  stage.Provide("data/config/HarbindaConfig.json", "{}");  // no reward, nor its message
  Accounts().SignIn("Ann");
  Start();
  Blitz::Play(stage);
  const auto logins = [] { return Server().CountSent<LoginWithHarbindaRequest>(); };
  const int before = logins();
  // The same person again, which renews the ticket while the run is on.
  Accounts().SignIn("Ann");
  stage.Wait(5);
  EXPECT_TRUE(World::Find<BlitzLevelScreen>());
  EXPECT_EQ(logins(), before);

  // Leaving the run for the home screen releases the login that was held back.
  ViewManager::instance().LoadScreen<HomeScreen>(nullptr, false, false);
  stage.WaitUntil([&] { return logins() > before; }, "the login");
}

TEST_F(Interruption, TheRewardForSigningInWaitsForTheEndOfTheRun) {
  Start();
  Blitz::Play(stage);
  Accounts().SignIn("Ann");
  stage.Wait(5);
  // The account is signed in during the run already; only the reward and its dialog are held back.
  EXPECT_EQ(Client().authContext, PlayFabManager::AuthContext::Harbinda);
  EXPECT_FALSE(ViewManager::instance().activeDialog());
  const int gems = Gems();

  ViewManager::instance().LoadScreen<HomeScreen>(nullptr, false, false);
  stage.WaitUntil([&] { return Gems() == gems + 25; }, "the reward");
}

TEST_F(Interruption, AnAlertWaitsUntilTheRunAndItsResultAreOver) {
  // Polls every 10 seconds, so the 25 seconds below see the change at least once while the run is
  // on.
  stage.Amend("data/config/SessionConfig.json", R"({ "pollTitleDataPeriod": 10 })");
  Start();
  Blitz::Play(stage);
  Server().Store().SetTitleData("AppDown", "true");
  stage.Wait(25);
  // Closing the result alone must not bring the alert; it waits for the home screen.
  Blitz::EndRun(stage).Close(/*skipTween=*/true);
  EXPECT_FALSE(World::Find<ConfirmDialog>());
  ViewManager::instance().LoadScreen<HomeScreen>(nullptr, true, false);
  WaitForAlert();
}

TEST_F(Interruption, WhatAnotherDeviceHasPlayedWaitsForTheEndOfTheRun) {
  Start();
  // Puts a copy into the backend, from which the other device's save is made below.
  Save();
  Blitz::Play(stage);
  const auto other = UserModel::Deserialize(Stored("user"));
  other->counters["Stars"] = 50;
  // Marks the save as last played elsewhere, which tells it from this device's own.
  other->tags[RescueCopy::LAST_PLAY] = "another device:1";
  Server().Store().UpdateUserData(Client().playFabId, {{"user", UserModel::Serialize(*other)}});
  // Both devices have now changed the same counter. During the run this one's 4 stays, and at home
  // the other's 50 replaces it.
  User().SetCounter("Stars", 4);
  stage.Wait(10);
  EXPECT_EQ(User().GetCounter("Stars"), 4);
  EXPECT_TRUE(World::Find<BlitzLevelScreen>());

  ViewManager::instance().LoadScreen<HomeScreen>(nullptr, false, false);
  // The user may be gone for a moment while the other save is loaded, so that is asked first.
  stage.WaitUntil([] { return User().HasUser() && User().GetCounter("Stars") == 50; }, "the later save");
}

}  // namespace
