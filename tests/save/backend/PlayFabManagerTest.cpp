/*
 * Exercises the backend client against a local backend that keeps accounts in a store and can be
 * told to refuse, delay, stall or drop. A test queues such mishaps, starts one or more of the
 * client's routines, lets the stage's time run, and then compares the client's fields, the store
 * and the log. Calls made without waiting put several requests in flight at once, which is how
 * resets, duplicates and late answers are brought about. The client needs the environment loaded,
 * then its own two initializing steps, then a login, and the fixture's helpers keep that order.
 */
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/log/LogManager.h"
#include "platform/LocalBackend.h"
#include "platform/LocalCrashReporter.h"
#include "platform/LocalPublisher.h"
#include "save/analytics/CrashlyticsManager.h"
#include "save/backend/PlayFabConfig.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "stage/Expect.h"
#include "stage/HttpServer.h"
#include "stage/Stage.h"

namespace {

using enum BackendErrorCode;
using AuthContext = PlayFabManager::AuthContext;
using testing::ElementsAre;
using testing::HasSubstr;

// Logs may show the first four characters followed by a mask; the link test below looks for the
// remainder, from index 4 on, and expects not to find it.
const std::string GUEST = "6f1c2a9e-51b0-4c7d-9a34-0d2e8b7c5f16";

/// The client alone, without the session that drives it in the game.
class PlayFabManagerTest : public testing::Test {
 protected:
  static PlayFabManager& client() { return PlayFabManager::instance(); }
  static LocalBackend& backend() { return LocalBackend::instance(); }

  // Returns when the routine has ended, so the results and errors read on the next line belong to
  // it. Requests that must overlap go through StartRoutine instead.
  void Run(Routine routine) { Finish(client().StartRoutine(std::move(routine))); }
  void Finish(RoutineHandle handle) {
    stage.WaitUntil([&] { return !handle.IsRunning(); }, "the routine's end", 60);
  }
  // The environment comes first because PreInitialize reads the backend's settings from it and
  // logs an error if they are missing.
  void Initialize() {
    EnvironmentManager::instance().Initialize();
    CrashlyticsManager::instance().Initialize();
    LocalPublisher::instance().Start({}, {});
    Run(client().PreInitialize());
    Run(client().Initialize());
  }
  // Initializes only a client that is not yet initialized, so a test can call Initialize itself
  // beforehand, or log in again after a Reset.
  void LogIn() {
    if (!client().initialized) Initialize();
    Run(client().LoginWithCustomId(GUEST, true));
  }
  struct Account {
    std::string id, ticket;
  };
  static Account SignIn() {
    const int64_t id = LocalPublisher::instance().SignIn("Ann Lee");
    return {std::to_string(id), LocalPublisher::instance().GetIdentity().authToken};
  }
  static Routine Save(std::string text) { return client().UpdateUserData({{"user", text}}); }
  // Reads the store rather than the client's copy, so it proves what arrived. An account without a
  // save yields an empty string.
  static std::string Saved() { return backend().Store().UserData(client().playFabId)["user"].Value; }
  // Turns a missing error into nullopt, so that comparing it with a code fails the expectation
  // instead of dereferencing nothing.
  static std::optional<BackendErrorCode> Code(const PlayFabManager::LastError& error) {
    return error ? std::optional(error->code) : std::nullopt;
  }

  Stage stage;
};

// --- start and reset

TEST_F(PlayFabManagerTest, OnlyTitleDataIsAskedForBeforeItIsInitialized) {
  // The map stays empty because the event is turned away before its envelope is added; an accepted
  // event writes the envelope into the caller's map.
  Value body = ValueMap();
  Run(Save("x"));
  client().WritePlayerEvent("player_early", body);
  EXPECT_EQ(CountLogged("warning: PlayFabManager is not initialized yet."), 2);
  EXPECT_TRUE(backend().IsIdle());
  EXPECT_TRUE(body.Map()->empty());

  // NotLoggedIn is the backend's own refusal, which shows that this request got past the check
  // that stopped the other two.
  Run(client().GetTitleData());
  EXPECT_EQ(Code(client().getTitleDataError()), NotLoggedIn);
}

TEST_F(PlayFabManagerTest, WithoutItsEnvironmentTheStepEndsAndStartUpGoesOn) {
  stage.Amend("data/config/environment.json", R"({ "playfab": null })");
  EnvironmentManager::instance().Initialize();
  ExpectError("Failed to load playfab environment config.");
  // Looks at the run right after the start, with no time passing: the step has to end at once, or
  // whoever waits for it at launch would be held up.
  EXPECT_TRUE(client().StartRoutine(client().PreInitialize()).GetRun()->finished);
}

TEST_F(PlayFabManagerTest, TheEditorMayGoWithoutTheBackend) {
  stage.Use({.isEditor = true});
  stage.Amend("data/config/environment.json", R"({ "playfab": { "enableInEditor": false } })");
  Initialize();
  // Drops the lines of the launch, so that the empty log below speaks for the event alone.
  ForgetLogged();
  client().WritePlayerEvent("player_did");
  EXPECT_FALSE(client().IsEnabled());
  EXPECT_TRUE(backend().IsIdle());
  EXPECT_THAT(LoggedLines(), testing::IsEmpty());
}

TEST_F(PlayFabManagerTest, NothingFromBeforeAResetReachesTheNextSession) {
  LogIn();
  bool heard = false;
  // Four kinds of request are in flight when the reset comes, each with a different trace to
  // leave: a data version, title data, a callback and an account.
  client().StartRoutine(Save("last"));
  client().StartRoutine(client().GetTitleData());
  client().StartRoutine(client().GetLeaderboard("Board", 0, 1, [&](auto&&...) { heard = true; }));
  client().StartRoutine(client().LoginWithCustomId(GUEST, true));
  client().Reset();
  Run(client().Initialize());
  // One second beyond the time limit, so that a timeout of an old request would have shown itself
  // too, not just its answer.
  stage.Wait(PlayFabManager::REPLY_TIME_LIMIT + 1);

  EXPECT_FALSE(heard || client().titleData || client().userData || client().loginError());
  EXPECT_FALSE(client().IsClientLoggedIn() || client().isUpdateUserDataRequestPending());
  EXPECT_EQ(client().playFabId, "");
  EXPECT_EQ(client().dataVersion, 0u);

  // The save had already reached the backend; the reset cuts off the answer, not the write, and
  // the next login of the same guest finds it.
  LogIn();
  EXPECT_EQ(client().userData->at("user").Value, "last");
}

TEST_F(PlayFabManagerTest, ASaveStartedElsewhereIsNotRetriedIntoTheNextSession) {
  LogIn();
  backend().On<UpdateUserDataRequest>().Refuse(ConnectionError).Times(1);
  // Run by another manager, this routine is not among the client's own. The short wait lets the
  // refusal arrive, so the reset falls between the first attempt and the next.
  EnvironmentManager::instance().StartRoutine(Save("the last player's"));
  stage.Wait(0.1f);
  client().Reset();
  LogIn();
  stage.Wait(5);
  EXPECT_EQ(Saved(), "");
}

TEST_F(PlayFabManagerTest, AnAnswerOutlivesTheClient) {
  LogIn();
  client().StartRoutine(Save("last"));
  // Takes the world away while the save is under way. Its answer then has to find nobody, without
  // a crash and without touching the client asked afterwards.
  World::Clear();
  stage.Wait(0.1f);
  EXPECT_EQ(client().dataVersion, 0u);
}

TEST_F(PlayFabManagerTest, AnotherBackendCanTakeTheLocalOnesPlace) {
  struct Other : Backend {
    void SetTitleId(const std::string&) override {}
    bool IsLoggedIn() override { return false; }
    void LogOut() override {}
    // Keeps the request and its callback instead of answering, so the test decides when the reply
    // comes.
    void Send(BackendRequest sent, OnReply onReply) override { request = sent, answer = onReply; }
    BackendRequest request;
    OnReply answer;
  };
  const auto other = std::make_shared<Other>();
  Backend::Use(other);
  Initialize();
  const auto login = client().StartRoutine(client().LoginWithCustomId(GUEST, true));
  // No frame has passed since the start, so the login must have been sent in the routine's first
  // step; otherwise the callback would still be empty and calling it would throw.
  other->answer(LoginResult{"42"});
  Finish(login);
  // Gives the place back to the local backend; the recorded request lives on in the test's own
  // pointer.
  Backend::Use(nullptr);

  EXPECT_EQ(std::get<LoginWithCustomIdRequest>(other->request).TitleId, "ringspell");
  EXPECT_EQ(client().playFabId, "42");
}

// --- attempts

TEST_F(PlayFabManagerTest, AttemptsFollowTheConfiguration) {
  LogIn();
  std::vector<int> seconds;
  double start = 0;
  // Records whole seconds of game time since the case began, so a few frames of delay do not
  // matter.
  backend().requestSentEvent.Add([&](auto&) { seconds.push_back(int(Clock::GameTime() - start)); });
  // Waits add up and the last one repeats: [2, 5] sends at 0, 0 + 2 = 2 and 2 + 5 = 7, while [1]
  // with five attempts sends at 0, 1, 2, 3 and 4. An empty list means no wait. InvalidTicket is
  // not retryable and goes out once, and a limit of 0 still allows the first attempt.
  const struct {
    const char* config;
    BackendErrorCode error;
    std::vector<int> sentAt;
  } cases[] = {
      {R"("maxAttempts": 3, "retryAttemptWaitPeriods": [2, 5])", ConnectionError, {0, 2, 7}},
      {R"("maxAttempts": 5, "retryAttemptWaitPeriods": [1])", ServiceUnavailable, {0, 1, 2, 3, 4}},
      {R"("maxAttempts": 3, "retryAttemptWaitPeriods": [])", ConnectionError, {0, 0, 0}},
      {R"("maxAttempts": 3)", InvalidTicket, {0}},
      {R"("maxAttempts": 0)", ConnectionError, {0}},
  };
  for (const auto& [config, error, sentAt] : cases) {
    // Retryable codes may be given by name or by number; 3 is ServiceUnavailable, which the second
    // case relies on.
    client().config = ReadJson<PlayFabConfig>(R"({ "retryableErrorCodes": ["ConnectionError", 3], )" +
                                              std::string(config) + "}");
    // Clears the endless refusal of the previous case before the new one is queued.
    backend().Recover();
    backend().OnAny().Refuse(error);
    seconds.clear();
    start = Clock::GameTime();
    Run(Save("x"));
    EXPECT_EQ(seconds, sentAt) << config;
    EXPECT_EQ(Code(client().updateUserDataError()), error);
    EXPECT_FALSE(client().isUpdateUserDataRequestPending());
  }
}

TEST_F(PlayFabManagerTest, ARetryWaitsForGameTime) {
  LogIn();
  backend().OnAny().Refuse(ConnectionError).Times(1);
  Clock::SetTimeScale(0);
  const auto save = client().StartRoutine(Save("x"));
  // Twenty seconds pass with the game's time at a standstill, and the save is still pending: the
  // pause between attempts counts scaled time.
  stage.Wait(20);
  EXPECT_TRUE(client().isUpdateUserDataRequestPending());
  Clock::SetTimeScale(1);
  Finish(save);
  EXPECT_EQ(Saved(), "x");
  EXPECT_FALSE(client().updateUserDataError());
}

TEST_F(PlayFabManagerTest, EachFailedAttemptIsReportedHereAndAbroad) {
  HttpServer remoteLog;
  LogIn();
  LogManager::instance().initialized = true;
  LogManager::instance().url = remoteLog.Url("/");
  // Two refusals and then success: the save itself ends well, yet both failures must have been
  // reported.
  backend().OnAny().Refuse(ServiceUnavailable).Times(2);
  Run(Save("x"));
  // The reports travel on connections of their own and may outlast the save, so wait until none is
  // open. Their order of arrival is left open below.
  stage.WaitUntil([] { return LogManager::instance().numConnections == 0; }, "the remote log", 1e6);

  EXPECT_TRUE(
      HasLogged("warning: PlayFabError Code:3 Name:ServiceUnavailable Message:Refused on request. "
                "HttpCode:503 HttpStatus:ServiceUnavailable Attempt:2"));
  const auto record = [](std::string attempt) {
    return testing::Field(&HttpServer::Request::body,
                          HasSubstr("API=UpdateUserData&Attempt=" + attempt + "&ErrorCode=3&ErrorName="));
  };
  EXPECT_THAT(remoteLog.Requests(), testing::UnorderedElementsAre(record("1"), record("2")));
}

TEST_F(PlayFabManagerTest, ALostAnswerIsAskedForAgainAndSilenceEndsInAnError) {
  LogIn();
  // The backend carries out the write and loses only the answer. The client asks again after its
  // time limit, so the same text is written twice and the version ends at 2.
  backend().OnAny().DropAnswer().Times(1);
  Run(Save("twice"));
  EXPECT_FALSE(client().updateUserDataError());
  EXPECT_EQ(client().dataVersion, 2u);

  backend().OnAny().Stall();
  std::optional<BackendErrorCode> scriptError;
  // A script is not retried, so its timeout has been heard by the time the save has used up its
  // attempts.
  client().ExecuteCloudScript("getWebProducts", {}, {}, [&](auto& error) { scriptError = error.code; });
  Run(Save("never"));
  EXPECT_EQ(Code(client().updateUserDataError()), TimedOut);
  EXPECT_EQ(scriptError, TimedOut);
}

TEST_F(PlayFabManagerTest, ASaveThatComesTooLateNeverOvertakesANewerOne) {
  LogIn();
  // With a single attempt the timeout ends the first save for good; a retry would blur which write
  // came last.
  client().config->maxAttempts = 1;
  // The client gives up about two seconds before this request is through, so the newer save starts
  // while the old one is still under way.
  backend().OnAny().Delay(PlayFabManager::REPLY_TIME_LIMIT + 2).Times(1);
  Run(Save("old"));
  EXPECT_EQ(Code(client().updateUserDataError()), TimedOut);
  Run(Save("new"));
  EXPECT_FALSE(client().updateUserDataError());
  EXPECT_EQ(Saved(), "new");
}

TEST_F(PlayFabManagerTest, AnAnswerOfNoUseIsAnError) {
  LogIn();
  // A save must raise the data version, so an answer with the version already held counts as
  // invalid. The server's time comes from a script, whose empty object holds no time.
  backend().On<UpdateUserDataRequest>().AnswerWith(UpdateUserDataResult{client().dataVersion});
  backend().On<ExecuteCloudScriptRequest>().AnswerWith(CloudScriptResult{ValueMap()});
  Run(Save("x"));
  Run(client().GetServerTime());
  EXPECT_EQ(Code(client().updateUserDataError()), InvalidReply);
  EXPECT_EQ(Code(client().getServerTimeError()), InvalidReply);
}

TEST_F(PlayFabManagerTest, ADuplicateStopsAllRoutinesButBlocksNoLaterRequest) {
  LogIn();
  std::vector<std::string> boards;
  const auto note = [&](const std::string& name, const LeaderboardResult&) { boards.push_back(name); };
  // This refusal is meant for the first save, whose routine is stopped before the answer arrives.
  // It must not be taken for the answer to the second.
  backend().On<UpdateUserDataRequest>().Refuse(InvalidRequest).Times(1);
  const auto save = client().StartRoutine(Save("first"));
  client().StartRoutine(client().GetLeaderboard("First", 0, 10, note));
  EXPECT_EQ(client().getLeaderboardPendingRequest()->StatisticName, "First");

  ExpectError("Get leaderboard request is already pending for statistic First");
  // A second request of a kind still pending logs an error and stops the client's routines, the
  // unrelated save included. The first board's answer is still delivered; the refused one's
  // callback is not called.
  const auto refused = client().StartRoutine(client().GetLeaderboard("Second", 0, 10, note));
  EXPECT_TRUE(refused.GetRun()->finished) << "who waits for it goes on";
  EXPECT_FALSE(save.IsRunning());

  Run(Save("second"));
  EXPECT_FALSE(client().updateUserDataError()) << "that was the error of the first";
  EXPECT_EQ(Saved(), "second");
  EXPECT_THAT(boards, ElementsAre("First"));
}

// --- accounts

TEST_F(PlayFabManagerTest, ALoginBringsTheAccountAndAFailedOneLeavesIt) {
  LogIn();
  EXPECT_TRUE(client().IsClientLoggedIn() && client().newlyCreated && client().customLoginAttemptSuccessful);
  EXPECT_EQ(client().GetAuthContextName(), "CustomId");
  EXPECT_EQ(client().customId, GUEST);
  EXPECT_TRUE(client().accountInfo && client().userReadOnlyData && client().titleData->contains("AppDown"));

  const std::string guest = client().playFabId;
  // A real id with a wrong ticket: the refusal must leave the guest's account, context and id as
  // they were.
  Run(client().LoginWithHarbinda(SignIn().id, "forged", true));
  EXPECT_EQ(Code(client().loginError()), InvalidHarbindaToken);
  EXPECT_FALSE(client().harbiLoginAttemptSuccessful);
  EXPECT_EQ(client().authContext, AuthContext::CustomId);
  EXPECT_EQ(client().playFabId, guest);

  const auto& crashReporter = LocalCrashReporter::instance();
  // Both attempts are recorded, the success first and then the failure with its error's name,
  // while the user identifier stays the guest's.
  const ValueList logins = crashReporter.Records("login");
  EXPECT_EQ(crashReporter.userIdentifier, guest);
  EXPECT_TRUE(logins.at(0)["success"].ToBool());
  EXPECT_THAT(logins.at(1)["error"].ToText(), HasSubstr("InvalidHarbindaToken"));
}

struct Conversion {
  bool createAccount;
  std::string publishersSave, expected;
};
class GuestDataTest : public PlayFabManagerTest, public testing::WithParamInterface<int> {};

TEST_P(GuestDataTest, IsKeptOnlyForAnEmptyPublisherAccountThatWasNotToBeCreated) {
  // The publisher account exists beforehand in each case. Without createAccount an empty one takes
  // over the guest's save; with it the account stays empty; and a save of its own wins over the
  // guest's.
  const Conversion cases[] = {{false, "", "guest's"}, {true, "", ""}, {false, "own", "own"}};
  const auto& [createAccount, publishersSave, expected] = cases[GetParam()];
  Initialize();
  const Account account = SignIn();
  BackendStore& store = backend().Store();
  store.UpdateUserData(store.AddPlayer(Credential::Guest(GUEST)), {{"user", "guest's"}});
  const std::string player = store.AddPlayer(Credential::Publisher(account.id));
  if (!publishersSave.empty()) store.UpdateUserData(player, {{"user", publishersSave}});

  LogIn();
  Run(client().LoginWithHarbinda(account.id, account.ticket, createAccount));
  // The login does not wait for the conversion event, so give it a moment to reach the store.
  stage.Wait(0.1f);
  EXPECT_EQ((*client().userData)["user"].Value, expected);
  EXPECT_EQ(client().dataVersion, store.DataVersion(player));
  EXPECT_FALSE(client().isExistingAnonUserDetected);
  const auto events = store.Events("player_converted_anon_data");
  // The comparison yields 1 or 0: one event for the new player if the guest's save was taken over,
  // otherwise none.
  EXPECT_EQ(std::ranges::count(events, player, &PlayerEvent::player), expected == "guest's");
}
// The range supplies the indices 0 to 2 of the cases above and has to grow with them.
INSTANTIATE_TEST_SUITE_P(PlayFabManager, GuestDataTest, testing::Range(0, 3));

TEST_F(PlayFabManagerTest, ARetriedLinkCallsBackOnceAndNoSecretReachesTheLog) {
  LogIn();
  const Account account = SignIn();
  backend().OnAny().Refuse(ConnectionError).Times(1);
  int successes = 0;
  // The request must already be released when the callback runs, because the callback starts a
  // follow-up request from within.
  const auto onLinked = [&] {
    ++successes;
    EXPECT_FALSE(client().isLinkHarbindaRequestPending());
    client().StartRoutine(client().UnlinkCustomId(client().customId));
  };
  Run(client().LinkHarbinda(account.id, account.ticket, onLinked, [](auto&) { ADD_FAILURE(); }));
  stage.Wait(0.1f);
  EXPECT_EQ(successes, 1);
  EXPECT_EQ(client().authContext, AuthContext::Harbinda);
  EXPECT_EQ(client().customId, "");

  Run(client().LoginWithHarbinda(account.id, account.ticket, false));
  Run(client().UnlinkHarbinda());
  EXPECT_EQ(CountLogged("Unlinked"), 2);
  EXPECT_EQ(CountLogged("CustomId 6f1c****"), 2);
  EXPECT_FALSE(HasLogged(GUEST.substr(4)) || HasLogged(account.ticket));
}

TEST_F(PlayFabManagerTest, ARefusedGuestLinkTellsItsCallerAlone) {
  LogIn();
  // The id already belongs to another player, so linking fails. The error goes to the callback and
  // leaves no PlayFabError line in the log.
  backend().Store().AddPlayer(Credential::Guest("taken"));
  std::vector<BackendErrorCode> errors;
  Run(client().LinkCustomId(
      "taken", [] { ADD_FAILURE(); }, [&](auto& error) { errors.push_back(error.code); }));
  EXPECT_THAT(errors, ElementsAre(LinkedAccountAlreadyClaimed));
  EXPECT_FALSE(HasLogged("PlayFabError"));
}

// --- data

TEST_F(PlayFabManagerTest, HeldDataIsNotWaitedForButReplacedLater) {
  LogIn();
  backend().Store().SetTitleData("AppDown", "true");
  backend().Store().UpdateUserData(client().playFabId, {{"user", "from elsewhere"}});
  // With data in hand the routine ends in its first step while the request goes on in the
  // background. The old value therefore stands until the wait below.
  EXPECT_FALSE(client().StartRoutine(client().GetTitleData()).IsRunning());
  EXPECT_FALSE(client().StartRoutine(client().GetUserData()).IsRunning());
  EXPECT_EQ(client().titleData->at("AppDown"), "false");

  stage.Wait(0.1f);
  EXPECT_EQ(client().titleData->at("AppDown"), "true");
  EXPECT_EQ(client().userData->at("user").Value, "from elsewhere");
  EXPECT_TRUE(HasLogged("Loaded from cloud. 1"));
}

TEST_F(PlayFabManagerTest, TheServersTimeIsAlwaysFreshAndItsFailureReportedTwice) {
  LogIn();
  Run(client().GetServerTime());
  EXPECT_EQ(client().serverTime, Clock::UnixTime());

  backend().OnAny().Refuse(InvalidTicket);
  Run(client().GetServerTime());
  // A failure clears the time fetched before, so a stale value cannot pass for a fresh one.
  EXPECT_EQ(client().serverTime, 0);
  EXPECT_EQ(CountLogged("PlayFabError Code:1034"), 2);
}

TEST_F(PlayFabManagerTest, BoardsArePostedToAndReadSideBySide) {
  LogIn();
  int confirmed = 0;
  // The highest possible score puts the player at the top of the board, which the pages below rely
  // on when they read row 0.
  Run(client().UpdatePlayerStatistics({{"Board", INT_MAX}}, [&](auto&) { ++confirmed; }));
  Run(client().UpdateUserTitleDisplayName("Ann",
                                          [&](auto& result) { confirmed += result.DisplayName == "Ann"; }));
  EXPECT_EQ(confirmed, 2);

  std::vector<std::string> pages;
  const auto note = [&](const std::string& name, const LeaderboardResult& result) {
    const LeaderboardRow& top = result.Leaderboard.at(0);
    pages.push_back(name + " " + top.DisplayName + " " + std::to_string(result.Leaderboard.size()) +
                    (top.Profile ? " profile" : ""));
  };
  // Four different kinds may be pending together. Waiting for the last is enough, as the others
  // were sent before it. The friend boards hold just the player, without a profile.
  client().StartRoutine(client().GetLeaderboard("Board", 0, 10, note));
  client().StartRoutine(client().GetLeaderboardAroundPlayer("Board", 3, note));
  client().StartRoutine(client().GetFriendLeaderboard("Board", 0, 10, true, false, note));
  Run(client().GetFriendLeaderboardAroundPlayer("Board", 3, true, false, note));
  EXPECT_THAT(pages,
              ElementsAre("Board Ann 10 profile", "Board Ann 3 profile", "Board Ann 1", "Board Ann 1"));
}

TEST_F(PlayFabManagerTest, AFailedPostAndAFailingListenerBothFreeTheirKind) {
  LogIn();
  backend().OnAny().Refuse(InvalidRequest).Times(1);
  Run(client().UpdatePlayerStatistics({{"Board", 1}}, [](auto&) { ADD_FAILURE(); }));
  // A request left pending would turn the next of its kind into a duplicate, so it must be
  // released after a refusal and also when the listener throws.
  EXPECT_FALSE(client().updatePlayerStatisticsPendingRequest());

  ExpectError("clumsy");
  Run(client().GetLeaderboard("Board", 0, 1, [](auto&&...) { throw std::runtime_error("clumsy"); }));
  EXPECT_FALSE(client().getLeaderboardPendingRequest());
}

// --- scripts and events

TEST_F(PlayFabManagerTest, AScriptIsSentOnceAndOnlyAnObjectIsItsResult) {
  LogIn();
  // The mishaps are used up in order, one per call, and the fourth call gets the backend's normal
  // answer. Of the two results that are not objects, one is heard as null and the other not at
  // all, which makes three entries.
  backend().OnAny().AnswerWith(CloudScriptResult{7}).Times(1);
  backend().OnAny().AnswerWith(CloudScriptResult()).Times(1);
  backend().OnAny().Refuse(ConnectionError).Times(1);
  std::vector<std::string> heard;
  for (int i = 0; i < 4; ++i)
    client().ExecuteCloudScript(
        "getWebProducts", {}, [&](const Value& result) { heard.push_back(WriteJson(result)); },
        [&](const BackendError& error) { heard.push_back(error.Name()); });
  // Long enough for a retry to show up as a further entry; the refused script must not be sent
  // again.
  stage.Wait(5);
  EXPECT_THAT(heard, ElementsAre("null", "ConnectionError", R"({"items":[]})"));
}

TEST_F(PlayFabManagerTest, AnEventCarriesItsEnvelopeAndAFailedOneHoldsNoOtherBack) {
  LogIn();
  // Hits player_lost, which is not sent again, so two of the three events reach the store.
  backend().OnAny().Refuse(ConnectionError).Times(1);
  Value body = ValueMap{{"Version", "mine"}, {"Day", 3}};
  client().WritePlayerEvent("player_lost");
  client().WritePlayerEvent("player_claimed", body);
  client().WritePlayerEvent("player_bare");
  (*body.Map())["Day"] = 4;
  // The caller's map was changed to 4 after the call, yet the event below carries 3: the body is
  // fixed when the event is written. The envelope replaces the caller's Version and is also
  // visible in the caller's map.
  stage.Wait(5);

  const std::string version = R"({"Version":")" + Device::Profile().version + "\",";
  const std::string rest = R"("DeviceModel":"Ringspell Phone","Platform":"Android","Sandbox":"NotSandboxed",)"
                           R"("SessionId":")" +
                           SessionManager::sessionId() + "\"}";
  const auto events = backend().Store().Events();
  ASSERT_EQ(events.size(), 2u);
  EXPECT_EQ(WriteJson(events[0].body), version + R"("Day":3,)" + rest);
  EXPECT_EQ(WriteJson(events[1].body), version + rest);
  EXPECT_EQ(body["Platform"].ToText(), "Android");
  EXPECT_EQ(Code(client().writePlayerEventError()), ConnectionError);
}

}  // namespace
