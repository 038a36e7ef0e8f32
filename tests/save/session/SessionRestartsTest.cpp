/*
 * Checks that restarts, alerts, polls, resets and pauses neither lose progress nor leave the game
 * stuck. The tests change a counter, bring about a failure or a restart, let the game settle, and
 * compare the counter in memory with the one on the backend. A Ref to the game manager shows which
 * restart took place, since it turns empty when a hard one destroys the object. Alerts block the
 * game until their button is pressed, so whatever is to happen behind one comes between
 * WaitForAlert and AcceptAlert.
 */
#include "foundation/device/LocalPrefsManager.h"
#include "foundation/time/TimeManager.h"
#include "foundation/time/TimeScaleManager.h"
#include "save/SessionFixture.h"

namespace {

using Restarts = SessionFixture;

TEST_F(Restarts, NoKindOfRestartLosesAChange) {
  // The fourth asks twice in a row, so the second request meets a restart that is already under
  // way.
  const std::function<void(GameManager&)> restarts[] = {
      [](auto&) { Session().RestartSession(false, false); },
      [](auto&) { Session().RestartSession(true, false); },
      [](auto&) { Session().RestartSession(true, true); },
      [](auto&) { Session().RestartSession(false, false), Session().RestartSession(false, false); },
      [](auto& game) { game.StartRoutine(game.SoftRestart(true)); },
      [](auto& game) { game.StartRoutine(game.HardRestart()); },
  };
  Start();
  int stars = 0;
  for (const auto& restart : restarts) {
    // Each round has its own value, 1 to 6, so none can pass with what the round before has saved.
    User().SetCounter("Stars", ++stars, false);
    restart(GameManager::instance());
    Settle();
    EXPECT_EQ(User().GetCounter("Stars"), stars);
    EXPECT_EQ(StoredCounter("Stars"), stars);
  }
}

TEST_F(Restarts, AnExpiredTicketRestartsSoftlyWithoutAsking) {
  Start();
  const Ref<GameManager> game = GameManager::instance();
  for (const auto code : {Code::ExpiredAuthToken, Code::InvalidTicket}) {
    Server().On<UpdateUserDataRequest>().Refuse(code).Times(1);
    User().SetCounter("Stars", int(code));
    // The refused save must not report success, not even after the restart, although its data
    // arrives in the end.
    Session().SaveUserImmediately([] { FAIL(); });
    Settle();
    EXPECT_EQ(StoredCounter("Stars"), int(code));
  }
  EXPECT_TRUE(game);
}

TEST_F(Restarts, KillingTheGameBehindAnAlertLosesNothing) {
  Start();
  Server().On<UpdateUserDataRequest>().Refuse(Code::ConnectionError);
  Session().SaveUserImmediately();
  stage.Wait(0.1f);
  // Changed only after the save has failed, so it wasn't in the refused request. It has to be kept
  // on the device while the alert is up, or the kill would take it.
  User().SetCounter("Stars", 3, false);
  WaitForAlert();
  Kill();
  Start();
  EXPECT_EQ(StoredCounter("Stars"), 3);
}

// With a time scale of 0 nothing that waits for game time goes on. The alert and the restart
// behind it must not depend on it.
TEST_F(Restarts, AnAlertAndItsRestartWorkWhileGameTimeStandsStill) {
  Start();
  TimeScaleManager::instance().TryAddTimeScale("Narrator", 0);
  Server().On<UpdateUserDataRequest>().Refuse(Code::InternalError).Times(1);
  User().SetCounter("Stars", 3);
  AcceptAlert();
  Settle();
  EXPECT_EQ(StoredCounter("Stars"), 3);
}

TEST_F(Restarts, AnAlertGoesWhenARenewedTicketRestartsTheGameBehindIt) {
  Accounts().SignIn("Ann");
  Start();
  Server().On<UpdateUserDataRequest>().Refuse(Code::ConnectionError);
  Session().SaveUserImmediately();
  stage.WaitUntil([] { return Session().GetState() == SessionManager::State::Blocked; }, "a blocked game");
  const Ref<ConfirmDialog> alert = WaitForAlert();
  // The backend has to answer again before Ann's renewed ticket sets off the restart. Nobody
  // presses the button, so the alert must go by itself.
  Server().Recover();
  Accounts().SignIn("Ann");
  Settle();
  EXPECT_FALSE(alert);
}

TEST_F(Restarts, OnlyItsButtonClosesAnAlert) {
  Server().Store().SetTitleData("AppDown", "TRUE");
  stage.Launch();
  const Ref<ConfirmDialog> alert = WaitForAlert();
  stage.Wait(1);
  // Neither a tap beside the alert nor the Escape key may close it, and nothing is written while
  // it is up.
  stage.Tap(Vector2{20, 20}).Key(Key::Escape).Wait(1);
  ASSERT_TRUE(alert);
  EXPECT_EQ(Writes(), 0);

  const Ref<GameManager> game = GameManager::instance();
  AcceptAlert();
  stage.Wait(1);
  EXPECT_FALSE(game);

  WaitForAlert();
  // The capital "TRUE" above blocks the game, while a word that isn't true lets it in.
  Server().Store().SetTitleData("AppDown", "maybe");
  AcceptAlert();
  Settle();
}

TEST_F(Restarts, APollTellsOfWhatItHasBrought) {
  stage.Amend("data/config/SessionConfig.json", R"({ "pollTitleDataPeriod": 10 })");
  Start();
  std::vector<std::string> heard;
  SessionManager::titleDataRefreshedEvent.Add(Session(),
                                              [&] { heard.push_back((*Client().titleData)["Motto"]); });
  Server().Store().SetTitleData("Motto", "Spell on");
  stage.Wait(11);
  Server().On<GetTitleDataRequest>().Refuse(Code::InternalError);
  stage.Wait(11);
  // Of two polls the second is refused. The event comes only with new data, so the motto is heard
  // once.
  EXPECT_THAT(heard, testing::ElementsAre("Spell on"));
}

TEST_F(Restarts, ThePollAfterNextFindsTheGameDown) {
  stage.Amend("data/config/SessionConfig.json", R"({ "pollTitleDataPeriod": 10 })");
  Start();
  Server().Store().SetTitleData("AppDown", "true");
  User().SetCounter("Stars", 3, false);
  WaitForAlert();
  // Two requests in all up to the alert. The stars set before it must outlast the blocked time and
  // the restart.
  EXPECT_EQ(Server().CountSent<GetTitleDataRequest>(), 2);

  Server().Store().RemoveTitleData("AppDown");
  AcceptAlert();
  Settle();
  EXPECT_EQ(User().GetCounter("Stars"), 3);
}

TEST_F(Restarts, AFailedPollIsReportedAndDisturbsNobody) {
  stage.Amend("data/config/SessionConfig.json", R"({ "pollTitleDataPeriod": 10 })");
  Start();
  Server().Store().SetTitleData("AppDown", "true");
  Server().On<GetTitleDataRequest>().Refuse(Code::InternalError).Times(2);
  // At a period of 10 seconds, 25 cover two polls, both refused. The old title data stays in use,
  // so the game plays on until the third poll gets through and brings the alert.
  stage.Wait(25);
  EXPECT_EQ(CountLogged("warning: PlayFabError"), 2);
  EXPECT_TRUE(GameManager::IsReady());
  EXPECT_EQ(Client().titleData->at("AppDown"), "false");
  WaitForAlert();
}

TEST_F(Restarts, AnOldClientStaysBlocked) {
  // 1.9 is older than 1.10 because the parts are compared as numbers, 9 against 10. Compared as
  // text it would pass for newer.
  stage.Use({.version = "1.9"});
  for (const std::string url : {"https://example.org/new", "file:///etc/passwd"}) {
    Server().Store().SetTitleData("ClientVersion", R"({"Android":{"version":"1.10","url":")" + url + "\"}}");
    stage.Launch();
    EXPECT_THAT(WaitForAlert().options.messageText, testing::HasSubstr("1.10"));
    AcceptAlert();
    stage.Wait(1);
    // The address comes from title data, so only the https one is opened. The file address is
    // ignored, and the alert comes back either way.
    EXPECT_EQ(HasLogged("Opening " + url), url.starts_with("https"));
    EXPECT_TRUE(WaitForAlert().forceClose);
    EXPECT_FALSE(GameManager::IsReady());
    stage.Quit();
  }
}

TEST_F(Restarts, OtherVersionEntriesBlockNobody) {
  stage.Use({.version = "1.10.0"});
  ExpectError("Failed to deserialize");
  // None of these asks for more than 1.10.0: the same version with a part less, one with a suffix,
  // none at all, one for another platform, and a text that can't be read.
  for (const char* entry : {R"({"Android":{"version":"1.10"}})", R"({"Android":{"version":"1.10.0-beta"}})",
                            R"({"Android":{}})", R"({"IPhonePlayer":{"version":"9"}})", "{oops"}) {
    Server().Store().SetTitleData("ClientVersion", entry);
    EXPECT_NO_THROW(stage.Start().Quit()) << entry;
  }
}

TEST_F(Restarts, AnInvalidServerTimeEndsInTheAlert) {
  ExpectError("Server time is invalid.");
  Server().On<ExecuteCloudScriptRequest>().AnswerWith(CloudScriptResult{ValueMap{{"serverTime", -5}}});
  stage.Launch();
  WaitForAlert();
}

TEST_F(Restarts, ThePlayersResetWaitsForARunningWrite) {
  Start();
  LocalPrefsManager::instance().SetMuteMusic(true);
  User().SetCounter("Stars", 3);
  // Keeps the save on its way for two seconds. If the reset didn't wait for it, the 3 stars could
  // arrive after the empty save and bring the old game back.
  Server().On<UpdateUserDataRequest>().Delay(2).Times(1);
  Session().SaveUserImmediately();
  const Ref<GameManager> game = GameManager::instance();
  Session().ResetUser();
  Session().ResetUser();
  EXPECT_TRUE(HasLogged("warning: User reset already in progress"));
  Settle();
  EXPECT_FALSE(game);
  // Neither count can be negative here, so a sum of 0 means that the stars are gone from memory
  // and backend alike.
  EXPECT_EQ(User().GetCounter("Stars") + StoredCounter("Stars"), 0);
  EXPECT_FALSE(LocalPrefsManager::instance().muteMusic());
}

// The reset is still wanted when its write fails. The restart after the alert has to finish it, as
// a hard one, and then clear the mark that a reset is running.
TEST_F(Restarts, AResetWhoseWriteFailsIsFinishedByTheRestart) {
  Start();
  User().SetCounter("Stars", 3);
  Save();
  const Ref<GameManager> game = GameManager::instance();
  Server().On<UpdateUserDataRequest>().Refuse(Code::InternalError).Times(1);
  Session().ResetUser();
  AcceptAlert();
  Settle();
  EXPECT_FALSE(game);
  EXPECT_EQ(StoredCounter("Stars"), 0);
  EXPECT_FALSE(Session().resettingUser());
}

TEST_F(Restarts, ComingBackSetsTheClockAndTheCountersAnew) {
  Start();
  Session().IncrementSessionCounter("Videos");
  // A counter without a name is ignored, so only "Videos" is listed.
  Session().IncrementSessionCounter("");
  EXPECT_THAT(Session().sessionCounters, testing::ElementsAre(testing::Pair("Videos", 1)));
  User().SetCounter("Stars", 3, false);
  stage.Pause();
  EXPECT_EQ(StoredCounter("Stars"), 3);
  EXPECT_TRUE(Accounts().isPaused);

  // Set before the return, because coming back asks for the time again. The clock then follows
  // this answer within a second, and the counters of the session begin at 0.
  Server().On<ExecuteCloudScriptRequest>().AnswerWith(
      CloudScriptResult{ValueMap{{"serverTime", 2'000'000'000}}});
  stage.Resume();
  Settle();
  EXPECT_NEAR(TimeManager::instance().GetServerTime(), 2'000'000'000, 1);
  EXPECT_EQ(Session().GetSessionCounter("Videos"), 0);
  EXPECT_FALSE(Accounts().isPaused);
}

TEST_F(Restarts, PausingDuringStartUpSavesNothing) {
  // A full run first, so that the account has its save and the next launch needn't write one.
  // Otherwise that write could be mistaken for the pause's.
  stage.Start().Quit();
  const int before = Writes();
  stage.Launch().WaitUntil([] { return Session().initialized; }, "the session");
  // The session is initialized, but the game is not ready yet. A pause at this point must not send
  // a user that is still being loaded.
  World::Pause(true);
  EXPECT_EQ(Writes(), before);
}

}  // namespace
