/*
 * Sends requests to LocalBackend and checks the replies, the contents of BackendStore and the
 * database file beneath. Ask and Refusal build on ReplyTo, which lets the stage run until the
 * callback has delivered an answer; Send alone is for tests that look at what happens before that.
 * The login is state of the backend singleton, so a request acts for whoever logged in last, and
 * tests switch players by logging in again. Some tests go past the requests to the store, to
 * prepare data or to see what was really written.
 */
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <set>

#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/system/Files.h"
#include "platform/LocalBackend.h"
#include "platform/LocalPublisher.h"
#include "platform/Rivals.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

namespace {

using enum BackendErrorCode;
using testing::ElementsAre;

const std::string ANN = "6f1c2a9e-ann-guest-id", BEN = "0b7d44c1-ben-guest-id";

class LocalBackendTest : public testing::Test {
 protected:
  static LocalBackend& backend() { return LocalBackend::instance(); }
  static BackendStore& store() { return backend().Store(); }

  // The answer's slot is shared with the callback, which may run after the caller has let go of
  // it. An empty optional means that no answer has come yet.
  static std::shared_ptr<std::optional<BackendReply>> Send(BackendRequest request) {
    const auto reply = std::make_shared<std::optional<BackendReply>>();
    backend().Send(std::move(request), [reply](BackendReply answer) { *reply = std::move(answer); });
    return reply;
  }
  BackendReply ReplyTo(BackendRequest request) {
    const auto reply = Send(std::move(request));
    stage.WaitUntil([&] { return reply->has_value(); }, "the backend's answer");
    return **reply;
  }
  // The request type names its Result, which picks the right alternative of the reply. A refusal
  // becomes a StageError whose text starts with the error's name; the test with killed games
  // recognises ServiceUnavailable by that.
  template <class Request>
  typename Request::Result Ask(Request request) {
    BackendReply reply = ReplyTo(std::move(request));
    if (const auto* error = std::get_if<BackendError>(&reply)) throw StageError(error->ToString());
    return std::get<typename Request::Result>(reply);
  }
  // Nothing when the request was served, so comparing with an expected code also fails on an
  // unexpected success.
  std::optional<BackendErrorCode> Refusal(BackendRequest request) {
    const BackendReply reply = ReplyTo(std::move(request));
    const auto* error = std::get_if<BackendError>(&reply);
    return error ? std::optional(error->code) : std::nullopt;
  }

  // The third field lets the login create the account. With false, an unknown id is refused with
  // AccountNotFound.
  static LoginWithCustomIdRequest Guest(std::string id) {
    return {"title", id, true, {true, true, true, true}};
  }
  static LoginWithHarbindaRequest SignedIn(const std::string& name, bool createAccount = true) {
    const int64_t userId = LocalPublisher::instance().SignIn(name);
    // Read after SignIn, because the identity is that of the name signed in last.
    const std::string ticket = LocalPublisher::instance().GetIdentity().authToken;
    return {"title", std::to_string(userId), ticket, createAccount, {true, true, true, true}};
  }
  static LinkHarbindaRequest LinkTo(const LoginWithHarbindaRequest& login) {
    return {login.HarbindaId, login.AuthTicket};
  }
  static UpdateUserDataRequest Save(std::string text) { return {{{"user", text}}}; }
  // Reads the store directly, whoever is logged in. A player without a save yields "", which the
  // tests on late and stalled saves rely on.
  static std::string Saved(const std::string& player) { return store().UserData(player)["user"].Value; }

  void SetUp() override { LocalPublisher::instance().Start({}, {}); }

  // GoogleTest builds a new fixture, and with it a new Stage, for each test. Several tests count
  // on the clock standing at noon on 2026-01-01 when they begin.
  Stage stage;
};

// --- accounts

TEST_F(LocalBackendTest, AGuestComesBackToEverythingThatWasLeft) {
  const LoginResult first = Ask(Guest(ANN));
  EXPECT_TRUE(first.NewlyCreated);
  EXPECT_THAT(first.PlayFabId, testing::MatchesRegex("[0-9]{16}"));
  Ask(UpdateUserDataRequest{{{"user", "progress"}, {"old", "x"}}});
  // The second list names keys to remove. An empty value is no removal: adminInbox is still there
  // after the next login, while old is gone.
  Ask(UpdateUserDataRequest{{{"adminInbox", ""}}, {"old"}});
  Ask(UpdateUserTitleDisplayNameRequest{"Ann Lee"});
  store().SetReadOnlyData(first.PlayFabId, "isCheater", "true");

  EXPECT_TRUE(Ask(Guest(BEN)).InfoResultPayload.UserData.empty());
  // Makes the next login open the file again, so what it returns must have been written there.
  store().Close();

  const LoginResult again = Ask(Guest(ANN));
  const LoginPayload& payload = again.InfoResultPayload;
  EXPECT_FALSE(again.NewlyCreated);
  EXPECT_EQ(again.PlayFabId, first.PlayFabId);
  EXPECT_THAT(payload.UserData, ElementsAre(testing::Key("adminInbox"), testing::Key("user")));
  EXPECT_EQ(payload.UserData.at("user").Value, "progress");
  EXPECT_EQ(payload.UserData.at("user").LastUpdated, DateTime(2026, 1, 1, 12));
  // One for each of the two data updates; the display name and the read-only data don't count.
  EXPECT_EQ(payload.UserDataVersion, 2u);
  EXPECT_EQ(payload.UserReadOnlyData.at("isCheater").Value, "true");
  EXPECT_EQ(payload.AccountInfo.TitleInfo.DisplayName, "Ann Lee");
  EXPECT_EQ(payload.TitleData.at("AppDown"), "false");
}

TEST_F(LocalBackendTest, NothingButALoginIsServedWithoutOne) {
  for (const BackendRequest& request : std::vector<BackendRequest>{
           GetTitleDataRequest(), GetUserDataRequest(), Save("x"), LinkCustomIdRequest{ANN},
           GetLeaderboardRequest{"Board", 0, 10}, ExecuteCloudScriptRequest{"getServerTime"},
           WritePlayerEventRequest{"player_did", {}, "{}"}})
    EXPECT_EQ(Refusal(request), NotLoggedIn) << request.index();
  EXPECT_EQ(Refusal(Guest("")), InvalidRequest);
  EXPECT_EQ(Refusal(LoginWithCustomIdRequest{"title", ANN, false}), AccountNotFound);
  EXPECT_FALSE(backend().IsLoggedIn());
}

TEST_F(LocalBackendTest, APublisherAccountOpensOnlyToItsOwnTicket) {
  const auto ann = SignedIn("Ann Lee");
  EXPECT_EQ(Ask(ann).InfoResultPayload.AccountInfo.HarbindaInfo.HarbindaName, "Ann Lee");

  auto thief = SignedIn("Ben");
  thief.HarbindaId = ann.HarbindaId;
  // Without a login, linking would be refused with NotLoggedIn and the ticket would not be tested.
  // The tickets tried with Ann's id are Ben's own valid one, none at all and a made-up one.
  Ask(Guest(BEN));
  for (const std::string& ticket : {std::string(thief.AuthTicket), std::string(), std::string("guess")}) {
    thief.AuthTicket = ticket;
    EXPECT_EQ(Refusal(thief), InvalidHarbindaToken);
    EXPECT_EQ(Refusal(LinkTo(thief)), InvalidHarbindaToken);
  }
}

TEST_F(LocalBackendTest, AGuestAccountMovesToThePublishersLogin) {
  const std::string player = Ask(Guest(ANN)).PlayFabId;
  const auto publisher = SignedIn("Ann Lee", false);
  EXPECT_EQ(Refusal(publisher), AccountNotFound);

  // The second round repeats requests that have already taken effect. Ask throws on a refusal, so
  // both must be answered as successes again.
  for (int twice = 0; twice < 2; ++twice) {  // as after a lost answer
    Ask(LinkTo(publisher));
    Ask(UnlinkCustomIdRequest{ANN});
  }
  EXPECT_EQ(Ask(publisher).PlayFabId, player);
  // The guest id was freed by the unlinking, so it now opens a new account.
  EXPECT_NE(Ask(Guest(ANN)).PlayFabId, player);
}

TEST_F(LocalBackendTest, NobodyTakesOrCutsAnotherPlayersLogin) {
  const auto publisher = SignedIn("Ann Lee");
  const std::string ann = Ask(publisher).PlayFabId;
  Ask(LinkCustomIdRequest{ANN});

  Ask(Guest(BEN));
  EXPECT_EQ(Refusal(LinkTo(publisher)), LinkedAccountAlreadyClaimed);
  EXPECT_EQ(Refusal(LinkCustomIdRequest{ANN}), LinkedAccountAlreadyClaimed);
  // Ben holds neither of these logins. The requests succeed, but they must leave Ann's links as
  // they are.
  Ask(UnlinkCustomIdRequest{ANN});
  Ask(UnlinkHarbindaRequest());

  EXPECT_EQ(Ask(publisher).PlayFabId, ann);
  EXPECT_EQ(Ask(Guest(ANN)).PlayFabId, ann);
  // Ann is logged in here and already has a publisher login. A second one is refused even though
  // no other player holds it.
  EXPECT_EQ(Refusal(LinkTo(SignedIn("Ben"))), InvalidRequest);
}

TEST_F(LocalBackendTest, TheFileHoldsNoSecrets) {
  const auto publisher = SignedIn("Ann Lee");
  Ask(Guest(ANN));
  Ask(LinkTo(publisher));
  Ask(WritePlayerEventRequest{"player_started", {}, R"({"Day": 3})"});
  EXPECT_EQ(store().Events().at(0).body["Day"].ToInt(), 3);

  // SQLite may still keep recent writes in the write-ahead log beside the file, so both are
  // searched. Finding the event's name first proves that fresh data is visible there; otherwise
  // the two absences would mean nothing.
  const std::string bytes = *Files::Read(store().File()) + *Files::Read(store().File() + "-wal");
  EXPECT_TRUE(bytes.find("player_started") != bytes.npos);
  EXPECT_TRUE(bytes.find(ANN) == bytes.npos);
  EXPECT_TRUE(bytes.find(publisher.AuthTicket) == bytes.npos);
}

TEST_F(LocalBackendTest, AnyTextIsOnlyText) {
  // Quotes, SQL, a parameter mark, a NUL and a byte that is not valid UTF-8. The explicit length
  // keeps the NUL, which would otherwise end the text.
  const std::string evil = "'); DROP TABLE players; --\"?1" + std::string("\0\xff", 2);
  const std::string player = Ask(Guest(evil)).PlayFabId;
  Ask(UpdateUserDataRequest{{{evil, evil}}});
  Ask(UpdatePlayerStatisticsRequest{{{evil, 5}}});
  EXPECT_EQ(Ask(Guest(evil)).InfoResultPayload.UserData.at(evil).Value, evil);
  EXPECT_EQ(store().Board(evil).back().PlayFabId, player);
}

// --- the way of a request

TEST_F(LocalBackendTest, AnswersComeOnALaterFrameAndInOrder) {
  Ask(Guest(ANN));
  // With the game's time stopped, the delay must still run out after two seconds of the stage's
  // time.
  Clock::SetTimeScale(0);
  // Delays only the first save. The second has to queue behind it, and its version of 2 shows that
  // the first was carried out before it.
  backend().On<UpdateUserDataRequest>().Delay(2).Times(1);
  const auto first = Send(Save("first")), second = Send(Save("second"));
  stage.Wait(1.9f);
  EXPECT_FALSE(*first || *second);
  stage.Wait(0.2f);
  EXPECT_EQ(std::get<UpdateUserDataResult>(second->value()).DataVersion, 2u);
  Clock::SetTimeScale(1);

  std::vector<int> frames;
  backend().Send(GetTitleDataRequest(), [&](BackendReply) {
    frames.push_back(Clock::Frame());
    backend().Send(GetTitleDataRequest(), [&](BackendReply) { frames.push_back(Clock::Frame()); });
  });
  // A request sent from within a callback must wait for the next frame too, not be answered in the
  // same one.
  const int now = Clock::Frame();
  stage.Wait(0.1f);
  EXPECT_THAT(frames, ElementsAre(now + 1, now + 2));
}

TEST_F(LocalBackendTest, ALateSaveGoesToThePlayerWhoSentIt) {
  const std::string ann = Ask(Guest(ANN)).PlayFabId;
  const auto login = Send(Guest(BEN));
  // Ben's login is sent but not yet answered, so Ann is still the player at this moment and the
  // save belongs to her.
  Send(Save("Ann's"));
  stage.Wait(0.1f);
  EXPECT_EQ(Saved(ann), "Ann's");
  EXPECT_EQ(Saved(std::get<LoginResult>(login->value()).PlayFabId), "");
}

TEST_F(LocalBackendTest, LoggingOutVoidsALoginUnderWay) {
  Send(Guest(ANN));
  backend().LogOut();
  stage.Wait(0.1f);
  EXPECT_FALSE(backend().IsLoggedIn());
}

TEST_F(LocalBackendTest, MishapsTakeTheirTurnsAndSpareOtherKinds) {
  const std::string player = Ask(Guest(ANN)).PlayFabId;
  // Mishaps for one kind of request are used up in the order they were set: one refusal, one
  // stall, then lost answers until Recover. The GetUserDataRequest below is of another kind and is
  // served as usual.
  backend().On<UpdateUserDataRequest>().Refuse(ExpiredAuthToken).Times(1);
  backend().On<UpdateUserDataRequest>().Stall().Times(1);
  backend().On<UpdateUserDataRequest>().DropAnswer();
  Ask(GetUserDataRequest());

  EXPECT_EQ(Refusal(Save("refused")), ExpiredAuthToken);
  const auto stalled = Send(Save("stalled"));
  stage.Wait(1);
  // A stalled request is not carried out, whereas one whose answer is dropped is: it changes the
  // store and only the reply goes missing.
  EXPECT_EQ(Saved(player), "");
  const auto dropped = Send(Save("dropped"));
  stage.Wait(1);
  EXPECT_EQ(Saved(player), "dropped");

  backend().Recover();
  // The dropped save made version 1 and this one makes 2, so neither the refused nor the stalled
  // save was counted. CountSent includes all four.
  EXPECT_EQ(Ask(Save("fine")).DataVersion, 2u);
  EXPECT_FALSE(*stalled || *dropped);
  EXPECT_EQ(backend().CountSent<UpdateUserDataRequest>(), 4);
}

TEST_F(LocalBackendTest, AnotherDataFolderIsAnotherDevice) {
  const std::string firstFile = store().File();
  Ask(Guest(ANN));
  // Would hold up the logins below if it outlived the change of folder. Both the login and the
  // mishaps must be gone with the old device.
  backend().OnAny().Stall();

  const TempFolder other;
  Files::SetDataFolder(other.path);
  EXPECT_FALSE(backend().IsLoggedIn());
  EXPECT_TRUE(Ask(Guest(BEN)).NewlyCreated);
  EXPECT_FALSE(store().FindPlayer(Credential::Guest(ANN)));

  backend().UseFile(firstFile);
  EXPECT_FALSE(Ask(Guest(ANN)).NewlyCreated);
}

// --- title data, scripts and events

TEST_F(LocalBackendTest, ABoardNumberHoldsFromTheEveOfItsPeriodAndIsNewEachWeek) {
  Ask(Guest(ANN));
  const auto number = [&](const char* weekday, DateTime now) {
    Clock::SetUtcNow(now);
    return ReadJsonValue(Ask(GetTitleDataRequest()).Data.at("Leaderboards_PeriodicBlitz"))[weekday].ToInt();
  };
  // A Sunday, so that the first weekday in the list fits, and late enough in December that the
  // week crosses the turn of the year.
  DateTime start(2026, 12, 27);
  for (const char* day : {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"}) {
    const int board = number(day, start);
    // For the Sunday board of 27 December, this asks on 26 December at 02:24 and then on 1 January
    // at 21:36, and both must give the same number. On 3 January the next number is due.
    EXPECT_EQ(number(day, start.AddDays(-0.9)), board) << day;
    EXPECT_EQ(number(day, start.AddDays(5.9)), board) << day;
    EXPECT_EQ(number(day, start.AddDays(7)), board + 1) << day;
    start = start.AddDays(1);
  }

  // A value set in the store takes precedence over the computed numbers.
  store().SetTitleData("Leaderboards_PeriodicBlitz", R"({"Monday": 12})");
  EXPECT_EQ(number("Monday", start), 12);
}

TEST_F(LocalBackendTest, ScriptsTellTheTimeAndGrantNothingUnpaid) {
  Ask(Guest(ANN));
  const auto run = [&](const char* script) { return Ask(ExecuteCloudScriptRequest{script}).FunctionResult; };
  EXPECT_EQ(run("getServerTime")["serverTime"].ToInt64(), DateTime(2026, 1, 1, 12).ToUnixTime());
  EXPECT_EQ(WriteJson(run("getWebProducts")), R"({"items":[]})");
  EXPECT_EQ(WriteJson(run("getUnusedWebProducts")), R"({"items":[]})");
  store().SetTitleData("WebProducts", R"([{"identifier": "coins"}])");
  EXPECT_EQ(run("getWebProducts")["items"][0]["identifier"].ToText(), "coins");

  // Refused with the same code as a script that doesn't exist.
  EXPECT_EQ(Refusal(ExecuteCloudScriptRequest{"provisionRewards"}), InvalidRequest);
  EXPECT_EQ(Refusal(ExecuteCloudScriptRequest{"unknown"}), InvalidRequest);
  // The same script is served above without arguments; here the wrong token alone makes the
  // difference.
  EXPECT_EQ(Refusal(ExecuteCloudScriptRequest{"getWebProducts", ValueMap{{"hbid", 1}, {"token", "guess"}}}),
            InvalidHarbindaToken);
}

TEST_F(LocalBackendTest, EventsStayWithinBounds) {
  const std::string player = Ask(Guest(ANN)).PlayFabId;
  // One transaction for the whole loop, as SQLite would otherwise commit each event separately.
  auto transaction = store().Begin();
  for (int i = 0; i < BackendStore::MOST_EVENTS; ++i)
    store().AddEvent({player, "old", {}, ValueMap{{"i", i}}});
  transaction.Commit();

  Ask(WritePlayerEventRequest{"new", {}, "{}"});
  // Valid JSON of 40,002 bytes, so that only its size can be the reason for the refusal.
  EXPECT_EQ(Refusal(WritePlayerEventRequest{"huge", {}, '"' + std::string(40'000, 'x') + '"'}),
            InvalidRequest);
  EXPECT_EQ(Refusal(WritePlayerEventRequest{"torn", {}, "{"}), InvalidRequest);

  const auto events = store().Events();
  EXPECT_EQ(std::ssize(events), BackendStore::MOST_EVENTS);
  // Event 0 made way for the new one. The two refused events must not push out any more.
  EXPECT_EQ(events.front().body["i"].ToInt(), 1);
  EXPECT_EQ(store().Events("new").at(0).time.Date(), DateTime(2026, 1, 1));
}

// --- leaderboards

TEST_F(LocalBackendTest, EveryBoardHasRivalsOfItsOwn) {
  Ask(Guest(ANN));
  std::set<int> bestValues;
  for (const char* board : {"Blitz_Monday_2971", "Event_3", "Daily_17"}) {
    const auto rows = Ask(GetLeaderboardRequest{board, 0, 100, {true, true}}).Leaderboard;
    ASSERT_EQ(rows.size(), Rivals::All().size());
    for (int i = 0; const LeaderboardRow& row : rows) {
      EXPECT_EQ(row.Position, i++);
      EXPECT_THAT(row.Profile.value().DisplayName, testing::EndsWith("Bot"));
      // A value holds progress times 10,000,000 plus a score: 50,002,800 is progress 5 with a
      // score of 2,800. A progress of at most 199 also keeps the value within an int.
      EXPECT_THAT(row.StatValue / 10'000'000, testing::AllOf(testing::Ge(1), testing::Le(199)));
      EXPECT_GT(row.StatValue % 10'000'000, 0);
    }
    EXPECT_TRUE(std::ranges::is_sorted(rows, std::greater(), &LeaderboardRow::StatValue));
    bestValues.insert(rows[0].StatValue);
  }
  // The rivals' best differs from board to board, so their scores depend on the board's name.
  EXPECT_EQ(bestValues.size(), 3u);
}

TEST_F(LocalBackendTest, RivalsScoreWhatAPersonCouldOnThatBoard) {
  // place is the factor that separates progress from score within a value, and it is smaller for
  // the campaign. The middling bounds apply to the progress of the row halfway down, so the rivals
  // can't all crowd at one end.
  const struct {
    const char* board;
    int place, bestProgress, bestScore, middlingLeast, middlingMost;
  } cases[] = {{"Daily_9", 10'000'000, 5, 2800, 3, 5},
               {"Blitz_Monday_2971", 10'000'000, 20, 2500, 5, 10},
               {"Event_12", 10'000'000, 50, 200, 18, 31},
               {"Event_AllTime", 10'000'000, 60, 2400, 23, 33},
               {"Campaign_Garden", 1'000'000, 54, 10'000, 20, 36}};
  for (const auto& [board, place, bestProgress, bestScore, middlingLeast, middlingMost] : cases) {
    SCOPED_TRACE(board);
    const auto rows = store().Board(board);
    EXPECT_LE(rows.front().StatValue / place, bestProgress);
    EXPECT_GE(rows.back().StatValue / place, 1);
    EXPECT_THAT(rows[rows.size() / 2].StatValue / place,
                testing::AllOf(testing::Ge(middlingLeast), testing::Le(middlingMost)));
    for (const LeaderboardRow& row : rows) EXPECT_LE(row.StatValue % place, bestScore);
  }
}

TEST_F(LocalBackendTest, ABoardIsKeptUntilItsTimeIsOver) {
  const std::string player = Ask(Guest(ANN)).PlayFabId;
  // A daily board gives way when its day of the month comes round again. Daily_31, posted on 1
  // February, still stands on 29 March and is gone on 31 March, as February has no 31st. A null
  // end marks boards that still stand after twenty years.
  const struct {
    const char *board, *posted, *stillThere, *gone;
  } cases[] = {{"Daily_17", "2027-01-17 06:00:00", "2027-02-15", "2027-02-17"},
               {"Daily_31", "2027-02-01 04:00:00", "2027-03-29", "2027-03-31"},
               {"Daily_5", "2027-12-20", "2028-01-03", "2028-01-05"},  // an earlier day, played late
               {"Blitz_Monday_2971", "2027-01-04", "2027-02-04", "2027-04-04"},
               {"Event_3", "2027-01-07", "2028-01-07", "2028-06-07"},
               {"Event_AllTime", "2027-01-07", "2047-01-07", nullptr},
               {"Campaign_Garden", "2027-01-07", "2047-01-07", nullptr}};
  for (const auto& [board, posted, stillThere, gone] : cases) {
    SCOPED_TRACE(board);
    const auto valuesOn = [name = board](const char* date) {
      Clock::SetUtcNow(*DateTime::Parse(date));
      std::vector<int> values;
      for (const LeaderboardRow& row : store().Board(name)) values.push_back(row.StatValue);
      return values;
    };
    const std::vector<int> rivals = valuesOn(posted);
    store().KeepHighest(board, player, 2);

    std::vector<int> withPlayer = rivals;
    // 2 is below every rival's value, so the player's row comes last.
    withPlayer.push_back(2);
    EXPECT_EQ(valuesOn(stillThere), withPlayer);
    if (!gone) continue;
    EXPECT_EQ(valuesOn(gone).size(), rivals.size());
    // Only a daily board gets new rivals for its next use; on the others the player's row
    // disappears and the rivals stay the same.
    EXPECT_EQ(valuesOn(gone) != rivals, std::string_view(board).starts_with("Daily"));
    // Reading the board at a later date must not delete the row, because turning the clock back
    // has to bring it up again.
    EXPECT_EQ(valuesOn(stillThere), withPlayer) << "the device's date was only wrong";
    valuesOn(gone);
    // Lower than the expired 2, and yet it must be kept: the highest value counts only within the
    // board's present period.
    store().KeepHighest(board, player, 1);
    EXPECT_EQ(valuesOn(gone).back(), 1);
  }
}

TEST_F(LocalBackendTest, ABoardKeepsTheHighestValueAndWhoReachedItFirst) {
  constexpr int BEST = 1'999'999'999;
  const std::string ben = Ask(Guest(BEN)).PlayFabId;
  Ask(UpdatePlayerStatisticsRequest{{{"Board", 5}}});
  const std::string ann = Ask(Guest(ANN)).PlayFabId;
  Ask(UpdatePlayerStatisticsRequest{{{"Board", BEST}, {"Board", 7}}});
  // Ben reaches the same value after Ann. When Ann then posts it once more, her earlier time must
  // stand, or she would fall behind him. The 7 in her first batch must not replace the higher
  // value either.
  store().KeepHighest("Board", ben, BEST);
  Ask(UpdatePlayerStatisticsRequest{{{"Board", BEST}}});

  const auto rows = Ask(GetLeaderboardRequest{"Board", 0, 2}).Leaderboard;
  EXPECT_EQ(rows.at(0).PlayFabId, ann);
  EXPECT_EQ(rows.at(0).StatValue, BEST);
  EXPECT_EQ(rows.at(1).PlayFabId, ben);
  EXPECT_FALSE(rows.at(0).Profile);
  // Start plus count would overflow an int here, and the answer must simply be an empty page.
  EXPECT_TRUE(Ask(GetLeaderboardRequest{"Board", INT_MAX, INT_MAX}).Leaderboard.empty());
  EXPECT_EQ(Refusal(GetLeaderboardRequest{"Board", -1, 5}), InvalidRequest);
  EXPECT_EQ(Refusal(GetLeaderboardAroundPlayerRequest{"Board", 0}), InvalidRequest);
}

TEST_F(LocalBackendTest, ARefusedBatchLeavesNothingBehind) {
  Ask(Guest(ANN));
  // The valid entry comes first, so it would be left on the board if the batch were written entry
  // by entry.
  EXPECT_EQ(Refusal(UpdatePlayerStatisticsRequest{{{"Board", 5}, {"", 5}}}), InvalidRequest);
  EXPECT_EQ(store().Board("Board").size(), Rivals::All().size());
}

TEST_F(LocalBackendTest, ThePageAroundThePlayerHoldsThePlayer) {
  const std::string player = Ask(Guest(ANN)).PlayFabId;
  const int rivals = int(Rivals::All().size());
  // The values rise from case to case because a board keeps the highest. first is the position
  // where the page starts, own the player's position. With row 20 beaten by one point, the player
  // takes position 20 and a page of five spans 18 to 22; at either end of the board the page
  // shifts to stay full.
  const struct {
    int value, count, first, own;
  } cases[] = {
      {0, 5, rivals - 4, rivals},  // nothing posted yet
      {1, 1, rivals, rivals},     {store().Board("Board").at(20).StatValue + 1, 5, 18, 20},
      {INT_MAX, 4, 0, 0},         {INT_MAX, INT_MAX, 0, 0},
  };
  for (const auto& [value, count, first, own] : cases) {
    // With 0 nothing is posted, and the player must still appear, last and with a value of 0.
    if (value) Ask(UpdatePlayerStatisticsRequest{{{"Board", value}}});
    const auto rows = Ask(GetLeaderboardAroundPlayerRequest{"Board", count}).Leaderboard;
    ASSERT_EQ(std::ssize(rows), std::min(count, rivals + 1));
    EXPECT_EQ(rows[0].Position, first);
    EXPECT_EQ(rows[own - first].PlayFabId, player);
    EXPECT_EQ(rows[own - first].StatValue, value);

    const auto friends = Ask(GetFriendLeaderboardAroundPlayerRequest{"Board", count}).Leaderboard;
    EXPECT_THAT(friends, ElementsAre(testing::Field(&LeaderboardRow::Position, 0)));
  }
}

// --- the file

TEST_F(LocalBackendTest, ADamagedFileIsSetAsideAsItIs) {
  const std::string player = Ask(Guest(ANN)).PlayFabId;
  // Fills more than twelve pages of 4,096 bytes, so that each of the ten pages blanked below lies
  // within the file.
  Ask(Save(std::string(50'000, 's')));
  store().Close();
  // Read after closing, when SQLite has folded its write-ahead log into the file, so that these
  // bytes are complete on their own.
  const std::string file = store().File(), whole = *Files::Read(file);

  // SQLite by itself would take an empty file for a new database, but here it has to be set aside
  // like the others.
  std::vector<std::string> damages = {"", "x", std::string(8192, 'x'), whole.substr(0, whole.size() / 2)};
  for (size_t page = 0; page < 10; ++page)
    damages.push_back(std::string(whole).replace(page * 4096, 4096, 4096, '\0'));
  ExpectError("The backend's file is damaged");
  for (int number = 1; const std::string& damaged : damages) {
    // The temporary stream is closed at the end of this statement, so the bytes are in the file
    // before the login opens it.
    std::ofstream(file) << damaged;
    EXPECT_TRUE(Ask(Guest(ANN)).NewlyCreated) << number;
    // The copies are named .damaged, .damaged2, .damaged3 and so on, so an earlier one is not
    // overwritten. Each must match the damaged bytes exactly.
    EXPECT_TRUE(Files::Read(file + ".damaged" + (number > 1 ? std::to_string(number) : "")) == damaged)
        << number;
    store().Close();
    ++number;
  }

  // The undamaged bytes still open the old account, so it was the damage that had the other files
  // set aside.
  std::ofstream(file) << whole;
  EXPECT_EQ(Ask(Guest(ANN)).PlayFabId, player);
}

TEST_F(LocalBackendTest, AFileOfTheFirstLayoutKeepsItsPlayers) {
  const std::string player = Ask(Guest(ANN)).PlayFabId;
  store().Close();
  // Takes the file back to layout 1, without the posted column. Opening it again has to upgrade
  // it, and the KeepHighest below then writes to the changed table.
  Database(store().File()).RunScript("ALTER TABLE statistics DROP COLUMN posted; PRAGMA user_version = 1");
  EXPECT_EQ(Ask(Guest(ANN)).PlayFabId, player);
  store().KeepHighest("Board", player, 7);
}

TEST_F(LocalBackendTest, AFileThatCannotBeMadeGivesErrors) {
  // /dev/null is not a directory, so no file can be created beneath it, whatever the user's
  // rights.
  backend().UseFile("/dev/null/backend.db");
  EXPECT_EQ(Refusal(Guest(ANN)), InternalError);
}

TEST_F(LocalBackendTest, ALockIsWaitedOutOrReported) {
  const std::string player = Ask(Guest(ANN)).PlayFabId;
  // A second store on the same file, whose open transaction keeps the backend from writing.
  BackendStore otherGame(store().File());
  auto lock = otherGame.Begin();
  EXPECT_EQ(Refusal(Guest(ANN)), ServiceUnavailable);

  const auto reply = Send(Save("patient"));
  // This thread also holds the lock, so the backend can't wait for it within a single call. It has
  // to try again on later frames, and the save goes through once the lock is released.
  stage.Wait(0.2f);
  lock.Commit();
  stage.Wait(0.1f);
  EXPECT_TRUE(std::holds_alternative<UpdateUserDataResult>(reply->value()));
  EXPECT_EQ(Saved(player), "patient");
}

TEST_F(LocalBackendTest, GamesThatShareTheFileLoseNoConfirmedSaveWhenTheyAreKilled) {
  // Saves for ever, and tells of each version that was confirmed. Both keys hold the version they were sent
  // for.
  const auto play = [&](const std::string& guest, int report) {
    // When the lock was held too long, the loop starts over with a login and learns the stored
    // version anew. Any other error ends the child with _exit, so that it doesn't return into the
    // test runner.
    for (;;) try {
        for (uint32_t version = Ask(Guest(guest)).InfoResultPayload.UserDataVersion;;) {
          const std::string text = std::to_string(version + 1);
          // The padding spreads a save over many pages, which gives the kill a chance to strike in
          // the middle of one.
          version =
              Ask(UpdateUserDataRequest{{{"user", text + std::string(100'000, ' ')}, {"adminInbox", text}}})
                  .DataVersion;
          if (write(report, &version, sizeof version) < 0) _exit(0);
          usleep(500);  // the others want the lock too
        }
      } catch (const StageError& error) {
        if (!std::string_view(error.what()).starts_with("ServiceUnavailable")) _exit(1);
      }
  };

  for (int round = 0; round < 8; ++round) {
    struct Game {
      std::string guest;
      pid_t process;
      int report[2];
      uint32_t confirmed;
    } games[] = {{ANN}, {BEN}, {"a third"}};
    store().Close();  // a connection must not cross a fork
    for (Game& game : games) {
      ASSERT_EQ(pipe(game.report), 0);
      // The child closes its reading end and then stays in play until it is killed or exits.
      if ((game.process = fork()) == 0) close(game.report[0]), play(game.guest, game.report[1]);
      // The parent must give up its writing end, or the reads below would not see the end of the
      // pipe after the child's death. Doing so before the next fork keeps later children from
      // inheriting it.
      close(game.report[1]);
    }
    for (Game& game : games) {
      const auto hear = [&] { return read(game.report[0], &game.confirmed, sizeof game.confirmed) > 0; };
      // Waits until at least one save is confirmed. The pause after it grows from 0 to 4.9 ms over
      // the rounds, so the kills fall at different moments of a save.
      EXPECT_TRUE(hear());
      usleep(round * 700);
      kill(game.process, SIGKILL);
      // After the child is gone, the loop below drains what it had still reported, leaving the
      // last confirmed version in the struct.
      waitpid(game.process, nullptr, 0);
      while (hear()) continue;
      close(game.report[0]);
    }
    for (const Game& game : games) {
      const LoginPayload found = Ask(Guest(game.guest)).InfoResultPayload;
      // May be higher than confirmed, since a save can be committed just before the kill and not
      // be reported any more.
      EXPECT_GE(found.UserDataVersion, game.confirmed);
      // Both keys were sent in one request, so a save that was only half written would leave one
      // of them behind the version. stoul stops at the padding.
      EXPECT_EQ(std::stoul(found.UserData.at("user").Value), found.UserDataVersion);
      EXPECT_EQ(std::stoul(found.UserData.at("adminInbox").Value), found.UserDataVersion);
    }
  }
}

}  // namespace
