/*
 * Checks which account a player ends up in as guests register, publisher users come and go, and
 * logins, links or tickets fail. The tests sign somebody in or out at the stage's publisher, start
 * or restart the game, and compare the client's account id with the stars found there. A guest is
 * known by an id kept on the device, and a publisher user by the sign-in, so who is signed in at
 * the moment of a start decides the way it takes. Refusals and dropped answers are set up before
 * the step they are to hit.
 */
#include <filesystem>
#include <thread>

#include "engine/core/Clock.h"
#include "engine/system/Files.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "platform/AccountWindow.h"
#include "save/SessionFixture.h"
#include "services/publisher/HarbindaManager.h"
#include "stage/HttpServer.h"

namespace {

using AuthContext = PlayFabManager::AuthContext;

// The helpers leave the game closed but change who is signed in: PlayAsGuest signs everybody out,
// and RegisterAnn leaves Ann signed in. A test that calls both therefore gets its next login from
// the one called last.
class Login : public SessionFixture {
 protected:
  /// A guest wins so many stars and closes the game. Gives the account.
  std::string PlayAsGuest(int stars) {
    Accounts().SignOut();
    Start();
    User().SetCounter("Stars", stars);
    // Read before the game closes, since the client goes with it.
    const std::string account = Client().playFabId;
    stage.Quit();
    return account;
  }
  /// An account for Ann on the backend, with this data.
  std::string RegisterAnn(const TextMap& data) {
    const auto account =
        Server().Store().AddPlayer(Credential::Publisher(std::to_string(Accounts().SignIn("Ann"))));
    if (!data.empty()) Server().Store().UpdateUserData(account, data);
    return account;
  }
};

TEST_F(Login, AGuestGetsAnAccountAndComesBackToIt) {
  const std::string account = PlayAsGuest(3);
  const std::string guid = SessionManager::GetGuid(false);
  // The usual text form of a GUID: 32 hexadecimal digits and 4 hyphens.
  EXPECT_EQ(guid.size(), 36);
  EXPECT_EQ(LocalPrefsHelper::GetString("LastKnownAuthContext"), "CustomId");
  EXPECT_EQ(LocalPrefsHelper::GetString("LastKnownAuthID"), guid);

  Start();
  EXPECT_EQ(Client().playFabId, account);
  EXPECT_EQ(User().GetCounter("Stars"), 3);
  EXPECT_FALSE(HasLogged(guid));
}

TEST_F(Login, TheSessionStartIsReportedOnceAndWithoutTheTicket) {
  // The count is static and outlives each game, so after other tests this start would not pass for
  // the first of a process.
  SessionManager::staticInitializedCount = 0;
  const int64_t ann = Accounts().SignIn("Ann");
  Start();
  // A restart within the same process logs in again, but must not report a second session start.
  Session().RestartSession(true, false);
  Settle();

  const auto events = Events("player_started_session");
  ASSERT_EQ(events.size(), 1);
  EXPECT_EQ(events[0].body["AuthContext"].ToText(), "Harbinda");
  EXPECT_EQ(events[0].body["hUserId"].ToText(), std::to_string(ann));
  EXPECT_EQ(events[0].body["SessionId"].ToText(), SessionManager::sessionId());
  EXPECT_TRUE(events[0].body["hAuthToken"].IsNull());
  EXPECT_EQ(Accounts().Records("user").back()["properties"]["local_notifs_enabled"].ToText(), "True");
}

TEST_F(Login, AGuestAfterAPublisherUserIsReportedWithoutTheGuestsId) {
  HttpServer log;
  stage.Amend("data/config/environment.json",
              R"({ "loggly": { "token": "test", "baseUrl": ")" + log.Url("/") + R"(" } })");
  const int64_t ann = Accounts().SignIn("Ann");
  Start();
  Accounts().SignOut();
  Settle();
  const auto hasArrived = [&] {
    // The record comes through a real HTTP server, to which the stage's own time means nothing.
    // Each try therefore waits 10 real milliseconds, or all the tries could be over before it
    // arrives.
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    return !log.Requests().empty();
  };
  stage.WaitUntil(hasArrived, "the record", 100);
  const std::string record = log.Requests()[0].body;
  EXPECT_THAT(record, testing::HasSubstr("SessionChangeInAuthContext"));
  EXPECT_THAT(record, testing::HasSubstr(std::to_string(ann)));
  EXPECT_THAT(record, testing::Not(testing::HasSubstr(SessionManager::GetGuid(false))));
}

TEST_F(Login, NoSecretGetsIntoTheLogOrAFileThatOthersCanRead) {
  namespace fs = std::filesystem;
  PlayAsGuest(3);
  const std::string guid = SessionManager::GetGuid(false);
  RegisterAnn({});
  // One refusal for each kind of login, so that the messages of failed logins are searched for
  // secrets as well.
  Server().On<LoginWithCustomIdRequest>().Refuse(Code::ConnectionError).Times(1);
  Server().On<LoginWithHarbindaRequest>().Refuse(Code::ConnectionError).Times(1);
  Start();
  const std::string ticket = HarbindaManager::instance().authToken();
  stage.Quit();

  EXPECT_FALSE(HasLogged(guid) || HasLogged(ticket));
  // The ticket may be in no file at all. The guest's id may be in the settings database and files
  // whose names begin like it, and those must be readable and writable by their owner and nobody
  // else.
  for (const auto& file : fs::recursive_directory_iterator(Files::DataFolder())) {
    const std::string content = Files::Read(file.path()).value_or("");
    EXPECT_EQ(content.find(ticket), content.npos) << file;
    if (content.find(guid) == content.npos) continue;
    EXPECT_THAT(file.path().filename(), testing::StartsWith("settings.db"));
    EXPECT_EQ(file.status().permissions(), fs::perms::owner_read | fs::perms::owner_write) << file;
  }
}

// Both codes mean that the publisher user has no account yet. The guest's own account is then
// linked: its id and stars stay, and the guest's id no longer opens it. Nothing was moved between
// accounts, so no migration is reported.
TEST_F(Login, AGuestWhoRegistersKeepsTheAccount) {
  for (const auto code : {Code::AccountNotFound, Code::UserisNotValid}) {
    const std::string account = PlayAsGuest(3);
    const std::string guid = SessionManager::GetGuid(false);
    // Each round needs a user of its own, since the one from the round before is linked to an
    // account by now.
    Accounts().SignIn("Player " + std::to_string(int(code)));
    Server().On<LoginWithHarbindaRequest>().Refuse(code).Times(1);
    Start();
    EXPECT_EQ(Client().playFabId, account);
    EXPECT_EQ(Client().authContext, AuthContext::Harbinda);
    EXPECT_EQ(User().GetCounter("Stars"), 3);
    EXPECT_EQ(SessionManager::GetGuid(false), "");
    EXPECT_FALSE(Server().Store().FindPlayer(Credential::Guest(guid)));
    stage.Quit();
  }
  EXPECT_TRUE(Events("player_migrated_anon_account").empty());
}

TEST_F(Login, AnEmptyPublisherAccountGetsAllOfTheGuestsProgress) {
  Start();
  const std::string guid = SessionManager::GetGuid(false);
  // The 3 stars never reach the guest's account. They can get to Ann's only if the game also takes
  // what was left on the device.
  Server().On<UpdateUserDataRequest>().Stall();
  User().SetCounter("Stars", 3);
  Session().SaveUserImmediately();
  Kill();

  const std::string ann = RegisterAnn({});
  Start();
  EXPECT_EQ(Client().playFabId, ann);
  EXPECT_EQ(StoredCounter("Stars"), 3);
  EXPECT_EQ(Events("player_migrated_anon_account").size(), 1);
  EXPECT_TRUE(LocalPrefsHelper::GetBool("AnonGuidDataProcessed" + guid));
  EXPECT_EQ(SessionManager::GetGuid(false), "");

  // After the move the guest's id is spent. A further start must go straight to Ann's account, so
  // the number of guest logins stays the same.
  const int guestLogins = Server().CountSent<LoginWithCustomIdRequest>();
  stage.Quit().Start();
  EXPECT_EQ(Server().CountSent<LoginWithCustomIdRequest>(), guestLogins);
}

// The way to the new account has two steps that can fail: the guest's login, then the write to
// Ann's account. The first failure comes before any publisher login is sent. After the second the
// guest's id is still there, so the third try can begin from the start and bring the 3 stars over.
TEST_F(Login, AFailureOnTheWayToThePublisherAccountKeepsTheWayBack) {
  PlayAsGuest(3);
  RegisterAnn({});
  const std::string guid = SessionManager::GetGuid(false);

  Server().On<LoginWithCustomIdRequest>().Refuse(Code::InternalError).Times(1);
  Server().On<UpdateUserDataRequest>().Refuse(Code::InternalError).Times(1);
  stage.Launch();
  WaitForAlert();
  EXPECT_EQ(Server().CountSent<LoginWithHarbindaRequest>(), 0);
  AcceptAlert();
  stage.Wait(1);
  WaitForAlert();
  EXPECT_EQ(SessionManager::GetGuid(false), guid);

  AcceptAlert();
  Settle();
  EXPECT_EQ(StoredCounter("Stars"), 3);
}

// Ann's account has a save already, so nothing is merged: she gets her 90 stars. The guest's
// fourth star is still saved, to the guest's own account, before the change.
TEST_F(Login, SigningInToAnAccountWithASaveBringsThatSave) {
  const std::string ann = RegisterAnn({{"user", R"({"counters":{"Stars":90}})"}});
  const std::string guest = PlayAsGuest(3);
  Start();
  User().SetCounter("Stars", 4);
  Accounts().SignIn("Ann");
  Settle();
  EXPECT_EQ(Client().playFabId, ann);
  EXPECT_EQ(User().GetCounter("Stars"), 90);
  EXPECT_EQ(StoredCounter("Stars", guest), 4);
}

// The backend has made the link, but its answer is lost and the game dies. The account belongs to
// Ann by then, so the next guest on this device must get another one, and Ann finds the 3 stars.
TEST_F(Login, ALinkThatTheGameNeverHeardOfDoesNotOpenTheAccountToTheNextGuest) {
  const std::string account = PlayAsGuest(3);
  Start();
  Server().On<LinkHarbindaRequest>().DropAnswer();
  Accounts().SignIn("Ann");
  stage.Wait(1);
  Kill();

  EXPECT_NE(PlayAsGuest(1), account);
  Accounts().SignIn("Ann");
  Start();
  EXPECT_EQ(User().GetCounter("Stars"), 3);
}

/// Whoever signs in and out before the game has opened then plays on in the account that is Ann's by now.
TEST_F(Login, WhatAGuestPlaysAfterALinkThatTheGameNeverHeardOfWaitsInTheAccount) {
  const std::string account = PlayAsGuest(3);
  // The session is there, but the game hasn't opened yet. In this gap Ann signs in and out again
  // while the answer to the link is lost.
  stage.Launch().WaitUntil([] { return SessionManager::exists() && Session().initialized; }, "the login");
  Server().On<LinkHarbindaRequest>().DropAnswer().Times(1);
  Accounts().SignIn("Ann");
  stage.WaitUntil([] { return Server().CountSent<LinkHarbindaRequest>() > 0; }, "the link");
  Accounts().SignOut();
  Settle();
  Touch();
  // The running login still holds, so the 5 stars go to the account that is linked to Ann. The
  // restart below logs in anew and gets a different one.
  EXPECT_EQ(Client().playFabId, account);
  User().SetCounter("Stars", 5);

  Session().RestartSession(false, false);
  Settle();
  EXPECT_NE(Client().playFabId, account);
  Accounts().SignIn("Ann");
  Settle();
  EXPECT_EQ(Client().playFabId, account);
  EXPECT_EQ(User().GetCounter("Stars"), 5);
}

TEST_F(Login, OnlyAnotherAccountRestartsHard) {
  Accounts().SignIn("Ann");
  Start();
  User().SetCounter("Stars", 3);
  // The reference turns empty when the game manager is destroyed. That tells the two restarts
  // apart: a soft one keeps the object, a hard one replaces it.
  Ref<GameManager> game = GameManager::instance();
  Accounts().SignIn("Ann");
  Settle();
  EXPECT_TRUE(game);

  User().SetCounter("Stars", 4);
  Accounts().SignIn("Bob");
  Settle();
  EXPECT_FALSE(game);
  EXPECT_EQ(User().GetCounter("Stars"), 0);

  // Her fourth star was set just before Bob signed in, so it must have been saved before the game
  // was torn down.
  Accounts().SignIn("Ann");
  Settle();
  EXPECT_EQ(User().GetCounter("Stars"), 4);
}

TEST_F(Login, ASoftRestartThatFindsAnotherAccountTurnsHard) {
  Accounts().SignIn("Ann");
  Start();
  Ref<GameManager> game = GameManager::instance();
  Session().RestartSession(false, false);
  // Waits until the soft restart has reset the client, so that Bob comes in halfway. It began for
  // Ann's account and must not go on with her game.
  stage.WaitUntil([] { return !Client().initialized; }, "the client's reset");
  Accounts().SignIn("Bob");
  Settle();
  EXPECT_FALSE(game);
  EXPECT_EQ(Session().GetDisplayName(), "Bob");
}

TEST_F(Login, WhoSignsInDuringAnothersLoginPlays) {
  Accounts().SignIn("Ann");
  // Ann's login stays open for two seconds, time enough for Bob to sign in before it is answered.
  // The late answer must not make her the player.
  Server().On<LoginWithHarbindaRequest>().Delay(2).Times(1);
  stage.Launch().WaitUntil([] { return Client().isHarbindaLoginRequestPending(); }, "the login");
  Accounts().SignIn("Bob");
  Settle();
  EXPECT_EQ(Session().GetDisplayName(), "Bob");
}

TEST_F(Login, ARefusedTicketOpensTheAccountWindow) {
  Accounts().SignIn("Ann");
  Accounts().RevokeTickets();
  stage.Launch();
  WaitForAlert();
  EXPECT_TRUE(World::Find<AccountWindow>());
  Accounts().SignIn("Ann");
  // The window lies over the alert and has to be closed before the alert's button can be pressed.
  stage.Key(Key::Escape);
  AcceptAlert();
  Settle();
}

// One failure may ask for one restart. A second request while the first is under way would show in
// the log, and a second alert would keep the game from settling.
TEST_F(Login, AFailedLinkShowsOneAlert) {
  PlayAsGuest(3);
  Accounts().SignIn("Ann");
  Server().On<LinkHarbindaRequest>().Refuse(Code::InternalError).Times(1);
  stage.Launch();
  AcceptAlert();
  Settle();
  EXPECT_FALSE(HasLogged("already restarting"));
  EXPECT_EQ(User().GetCounter("Stars"), 3);
}

// Without an answer from the publisher it isn't known whether somebody is signed in. The start
// stops there, and no guest login is sent.
TEST_F(Login, ASilentPublisherHaltsStartUp) {
  ExpectError("timed out");
  Accounts().readyDelay = LocalPublisher::NEVER;
  stage.Launch();
  WaitForAlert();
  EXPECT_EQ(Server().CountSent<LoginWithCustomIdRequest>(), 0);
}

TEST_F(Login, TimeInTheBackgroundIsNoSilenceOfThePublisher) {
  stage.Launch().WaitUntil(
      [] { return HarbindaManager::exists() && HarbindaManager::instance().initializing(); },
      "the publisher's start");
  // One single step of 600 seconds, as after a long time in the background. It must not be taken
  // for a publisher that keeps silent, so the guest's login still follows.
  World::Step(600, {});
  Settle();
  EXPECT_EQ(Client().authContext, AuthContext::CustomId);
}

TEST_F(Login, AMissingConfigurationHaltsStartUp) {
  ExpectError("config");
  stage.Provide("data/config/SessionConfig.json", "").Launch().Wait(10);
  EXPECT_TRUE(HasLogged("error: Unable to load session config."));
  EXPECT_FALSE(GameManager::IsReady());
}

TEST_F(Login, ThePublishersNameIsSentOnlyWhenItDiffers) {
  Accounts().SignIn("Ann");
  Start();
  EXPECT_TRUE(Session().HasDisplayName());
  stage.Quit().Start();
  // Two starts and one request: the second finds the name already set.
  EXPECT_EQ(Server().CountSent<UpdateUserTitleDisplayNameRequest>(), 1);
}

TEST_F(Login, WhoSignsUpInPlayHasANameAtOnce) {
  Start();
  Accounts().SignIn("Ann");
  Settle();
  EXPECT_EQ(Session().GetDisplayName(), "Ann");
}

// A guest has no name to change. Accepting the dialog leads to the account window instead.
TEST_F(Login, AGuestIsInvitedToRegisterForAName) {
  Start();
  EXPECT_FALSE(Session().HasDisplayName());
  Session().DisplayUpdateDisplayNameConfirmationDialog();
  AcceptAlert();
  EXPECT_TRUE(World::Find<AccountWindow>());
}

TEST_F(Login, FourSessionsWithinADayAreAMilestone) {
  stage.Amend("data/config/environment.json",
              R"({ "harbinda": { "adjust": { "cpe": { "SESSION_4_WITHIN_24_HOURS": "four" } } } })");
  // Hours since the last start, and the count expected then. The starts lie at hours 0, 23, 25,
  // 26, 27, 28, 29 and 59. The one at 25 is more than a day after the first and begins again with
  // 1, and the one at 28 is the fourth within its day. From then on the count stays at 4, even a
  // day later, so the event is sent once.
  const std::pair<int, int> hoursLaterAndCount[] = {{0, 1}, {23, 2}, {2, 1}, {1, 2},
                                                    {1, 3}, {1, 4},  {1, 4}, {30, 4}};
  for (const auto& [hours, count] : hoursLaterAndCount) {
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::Seconds(hours * 3600));
    // Makes each round count as a new process. The restart below leaves the count alone and so
    // must not add a session.
    SessionManager::staticInitializedCount = 0;
    Start();
    Session().RestartSession(true, false);  // as after a download
    Settle();
    EXPECT_EQ(User().GetCounter("SessionsWithin24Hours"), count);
    stage.Quit();
  }
  EXPECT_EQ(Accounts().Events("adjust.four").size(), 1);
}

}  // namespace
