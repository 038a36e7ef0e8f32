/*
 * Drives the LeaderboardManager against the local backend and compares what it sends and tells
 * with what it should. The fixture turns each leaderboard request into a few words in sent, and
 * each success event into a few in heard, so a test can check order, parameters and absence in one
 * line. Requests are queued and answered while the stage runs, so a test must let time pass, by
 * Settle or Wait, before it looks. The last test has a stage of its own, because it changes a
 * document before the start.
 */
#include <fmt/format.h>

#include "platform/LocalBackend.h"
#include "save/backend/PlayFabManager.h"
#include "save/leaderboards/LeaderboardManager.h"
#include "save/session/SessionManager.h"
#include "stage/Services.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr int BEST = 2'000'000'000;  // above every made-up player

/// A request in a few words; "" for those that have nothing to do with leaderboards.
struct Words {
  // Five rows of board A from the top on become "top A 0+5".
  std::string operator()(const GetLeaderboardRequest& r) const {
    return fmt::format("top {} {}+{}", r.StatisticName, r.StartPosition, r.MaxResultsCount);
  }
  std::string operator()(const GetLeaderboardAroundPlayerRequest& r) const {
    return fmt::format("around {} {}", r.StatisticName, r.MaxResultsCount);
  }
  std::string operator()(const GetFriendLeaderboardRequest& r) const {
    return fmt::format("friends {} {}+{} {} {}", r.StatisticName, r.StartPosition, r.MaxResultsCount,
                       r.IncludeFacebookFriends, r.IncludeSteamFriends);
  }
  std::string operator()(const GetFriendLeaderboardAroundPlayerRequest& r) const {
    return fmt::format("friends around {} {} {} {}", r.StatisticName, r.MaxResultsCount,
                       r.IncludeFacebookFriends, r.IncludeSteamFriends);
  }
  std::string operator()(const UpdatePlayerStatisticsRequest& r) const {
    std::string words = "post";
    for (const auto& [name, value] : r.Statistics) words += fmt::format(" {}={}", name, value);
    return words;
  }
  // Takes the request types without an overload of their own, as std::visit needs an answer for
  // each. Being a template, it loses to the overloads above where those match exactly.
  std::string operator()(const auto&) const { return ""; }
};

struct Leaderboards : testing::Test {
  void SetUp() override {
    // The start comes before the listening, so what the launch itself sends is not in sent.
    stage.Start();
    backend.requestSentEvent.Add([this](const BackendRequest& request) {
      if (std::string words = std::visit(Words(), request); !words.empty()) sent.push_back(std::move(words));
    });
    Hear(LeaderboardManager::getGlobalLeaderboardSuccessEvent, "top ");
    Hear(LeaderboardManager::getAroundPlayerLeaderboardSuccessEvent, "around ");
    Hear(LeaderboardManager::getFriendLeaderboardSuccessEvent, "friends ");
    Hear(LeaderboardManager::getFriendAroundPlayerLeaderboardSuccessEvent, "friends around ");
    LeaderboardManager::updateLeaderboardsSuccessEvent.Add(
        ears, [this](const std::vector<std::string>& names) {
          heard.push_back(fmt::format("posted {}", fmt::join(names, " ")));
        });
  }
  void Hear(LeaderboardManager::NameEvent& event, std::string kind) {
    // The kind is captured as a copy, since the listener outlives this call.
    event.Add(ears, [this, kind](const std::string& name) { heard.push_back(kind + name); });
  }

  static LeaderboardManager& Boards() { return LeaderboardManager::instance(); }
  static PlayFabManager& Client() { return PlayFabManager::instance(); }
  void Settle() { stage.Wait(0.3f); }
  void Post(const std::string& board, int value) {
    Boards().UpdateLeaderboard(board, value);
    Settle();
  }
  /// Behind the session's back, so that the leaderboards are left to notice it themselves.
  void LogInAs(const std::string& guest) {
    // The reset gets time to take effect before the client is initialized and logged in anew; each
    // of those is played to its end before the next begins.
    Client().Reset();
    Settle();
    PlayThrough(stage, Client(), Client().Initialize());
    PlayThrough(stage, Client(), Client().LoginWithCustomId(guest, true));
  }

  Stage stage;
  LocalBackend& backend = LocalBackend::instance();
  std::vector<std::string> sent, heard;
  // Declared last and so destroyed first, while the lists that its listeners write to still exist.
  Object ears;  // what it hears ends with the test
};

TEST_F(Leaderboards, APostedValueComesBackInEveryKindOfRead) {
  // With the highest value the own row is first in each of the four lists, so the loop below can
  // check them alike.
  Post("A", BEST);
  Boards().QueueGetGlobalLeaderboard("A", 0, 5);
  Boards().QueueGetAroundPlayerLeaderboard("A", 3);
  Boards().QueueGetFriendLeaderboard("A", 0, 4, true, false);
  Boards().QueueGetFriendAroundPlayerLeaderboard("A", 2, false, true);
  Settle();
  EXPECT_THAT(sent, ElementsAre("post A=2000000000", "top A 0+5", "around A 3", "friends A 0+4 true false",
                                "friends around A 2 false true"));
  EXPECT_THAT(heard, ElementsAre("posted A", "top A", "around A", "friends A", "friends around A"));

  const auto board = Boards().GetLeaderboard("A");
  EXPECT_EQ(board->globalEntries->size(), 5u);
  EXPECT_EQ(board->aroundPlayerEntries->size(), 3u);
  for (const auto& rows : {board->globalEntries, board->aroundPlayerEntries, board->friendEntries,
                           board->friendAroundPlayerEntries}) {
    EXPECT_EQ(rows->at(0)->GetId(), Client().playFabId);
    EXPECT_EQ(rows->at(0)->position, 1);
    EXPECT_EQ(rows->at(0)->score, BEST);
    EXPECT_EQ(rows->at(0)->displayName, "You");
  }
  // The friends around the player were read last, and the own row is the one from that read.
  EXPECT_EQ(board->currentUserEntry, board->friendAroundPlayerEntries->at(0));
  // Names of boards are case-sensitive.
  EXPECT_FALSE(Boards().GetLeaderboard("a"));
}

TEST_F(Leaderboards, AWaitingReadKeepsItsPlaceAndTakesTheNewParameters) {
  // The slow answer keeps A under way, so that the rest of the queue can be seen waiting behind
  // it.
  backend.On<GetLeaderboardRequest>().Delay(1);
  Boards().QueueGetGlobalLeaderboard("A", 0, 50);
  Boards().QueueGetGlobalLeaderboard("B", 0, 10);
  // Replaces the 0+50 of the waiting A, which stays ahead of B. The four reads that follow it down
  // to Settle change nothing more: a negative start, no rows or no name is ignored, so B keeps its
  // 0+10.
  Boards().QueueGetGlobalLeaderboard("A", 5, 100);
  Boards().QueueGetGlobalLeaderboard("B", -1, 10);
  Boards().QueueGetGlobalLeaderboard("B", 0, 0);
  Boards().QueueGetGlobalLeaderboard("", 0, 10);
  Settle();
  EXPECT_THAT(sent, ElementsAre("top A 5+100"));

  // The first A is already sent and can't be changed any more, so this is a new read and goes
  // behind B.
  Boards().QueueGetGlobalLeaderboard("A", 0, 1);
  stage.Wait(4);
  EXPECT_THAT(sent, ElementsAre("top A 5+100", "top B 0+10", "top A 0+1"));
}

TEST_F(Leaderboards, AListenerMayQueueTheNextRead) {
  LeaderboardManager::getGlobalLeaderboardSuccessEvent.Add(ears, [](const std::string& name) {
    // Queues from within the event, while the manager is still dealing with the answer for A. The
    // new read must neither get lost nor wait for another push.
    if (name == "A") Boards().QueueGetGlobalLeaderboard("B", 0, 1);
  });
  Boards().QueueGetGlobalLeaderboard("A", 0, 1);
  Settle();
  EXPECT_THAT(heard, ElementsAre("top A", "top B"));
}

TEST_F(Leaderboards, AFailedReadChangesNothingAndHoldsNobodyUp) {
  // Only the first request, that for A, is refused. B must still be read, and A must not leave
  // even an empty board in the cache.
  backend.On<GetLeaderboardRequest>().Refuse(BackendErrorCode::InternalError).Times(1);
  Boards().QueueGetGlobalLeaderboard("A", 0, 1);
  Boards().QueueGetGlobalLeaderboard("B", 0, 1);
  stage.Wait(5);
  EXPECT_THAT(heard, ElementsAre("top B"));
  EXPECT_FALSE(Boards().GetLeaderboard("A"));
}

TEST_F(Leaderboards, RowsWithoutAValueAreLeftOut) {
  // The rows have values 3, 1 and 0, and places from 0. The last is left out for its value, and
  // the places shown count from 1. The name is trimmed and shortened to "Ann L.", and the player
  // without one gets a made-up name.
  backend.On<GetLeaderboardRequest>().AnswerWith(
      LeaderboardResult{{{"X1", " Ann Lee ", 3, 0, PlayerProfile{.AvatarUrl = "https://a.example/ann"}},
                         {"X0", "", 1, 1},
                         {"X2", "", 0, 2}}});
  Boards().QueueGetGlobalLeaderboard("A", 0, 3);
  Settle();

  const auto& rows = *Boards().GetLeaderboard("A")->globalEntries;
  // Ends the test here if the count is wrong, as the rows are accessed by index below.
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(WriteJson(*rows[0]), R"({"playFabId":"X1","position":1,"score":3,)"
                                 R"("avatarUrl":"https://a.example/ann","displayName":"Ann L."})");
  EXPECT_EQ(rows[1]->position, 2);
  EXPECT_EQ(rows[1]->displayName, "Amber Badger");
}

TEST_F(Leaderboards, OnlyAReadAroundThePlayerTakesTheOwnRowAway) {
  // So low a value puts the player below the first three, and the later read of the top three
  // can't contain them.
  Post("A", 1);
  Boards().QueueGetAroundPlayerLeaderboard("A", 3);
  Settle();
  const auto own = Boards().GetCurrentUserLeaderboardEntry("A");
  ASSERT_TRUE(own);
  EXPECT_GT(own->position, 3);

  Boards().QueueGetGlobalLeaderboard("A", 0, 3);
  Settle();
  // A list of the top without the player says nothing of their place, so the row that is known
  // stays.
  EXPECT_EQ(Boards().GetCurrentUserLeaderboardEntry("A"), own);

  // Held across the next read, to show at the end that a new answer replaces the list and leaves
  // the old one, which a screen may still show, with its three rows.
  const LeaderboardEntries shown = Boards().GetLeaderboard("A")->aroundPlayerEntries;
  // A read around the player that comes back without them does mean that they have no row.
  backend.On<GetLeaderboardAroundPlayerRequest>().AnswerWith(LeaderboardResult());
  Boards().QueueGetAroundPlayerLeaderboard("A", 3);
  Settle();
  EXPECT_FALSE(Boards().GetCurrentUserLeaderboardEntry("A"));
  EXPECT_TRUE(HasLogged("Failed to find current user entry in leaderboard A."));
  EXPECT_EQ(shown->size(), 3u);
}

TEST_F(Leaderboards, PostsLeaveTogetherOneBatchAtATime) {
  // The first batch is under way for a second. Before it leaves, A goes from 5 to 7, and the post
  // without a name is dropped. The 8 and the 3 come while it is away and wait together, and only
  // the greater goes out: a waiting value is never lowered.
  backend.On<UpdatePlayerStatisticsRequest>().Delay(1);
  Boards().UpdateLeaderboard("A", 5);
  Boards().UpdateLeaderboard("B", 1);
  Boards().UpdateLeaderboard("", 1);
  Post("A", 7);
  Post("A", 8);
  Post("A", 3);
  EXPECT_THAT(sent, ElementsAre("post A=7 B=1"));
  stage.Wait(3);
  EXPECT_THAT(sent, ElementsAre("post A=7 B=1", "post A=8"));
  EXPECT_THAT(heard, ElementsAre("posted A B", "posted A"));
}

TEST_F(Leaderboards, AFailedBatchGoesOutWithTheNextValue) {
  backend.On<UpdatePlayerStatisticsRequest>().Refuse(BackendErrorCode::InternalError).Times(1);
  Post("A", BEST);
  stage.Wait(5);
  EXPECT_THAT(heard, IsEmpty());

  Post("A", 7);
  // The refused value is sent again beside the new one and not merged with it, so A stands twice
  // in the batch and in the event.
  EXPECT_THAT(sent, ElementsAre("post A=2000000000", "post A=2000000000 A=7"));
  EXPECT_THAT(heard, ElementsAre("posted A A"));
  // The player is still at the top, so the 7 that came second in the batch has not replaced the
  // higher value.
  EXPECT_EQ(backend.Store().Board("A").at(0).PlayFabId, Client().playFabId);
}

TEST_F(Leaderboards, AFailedBatchGoesOutOnceWithTheNextLogin) {
  backend.On<UpdatePlayerStatisticsRequest>().Refuse(BackendErrorCode::InternalError).Times(1);
  Post("A", BEST);
  // The first restart sends the refused batch again. The second must send nothing, since by then
  // it has been confirmed.
  for (int restart = 0; restart < 2; ++restart) {
    SessionManager::instance().RestartSession(false, false);
    stage.WaitUntilReady();
    Settle();
  }
  EXPECT_THAT(sent, ElementsAre("post A=2000000000", "post A=2000000000"));
  EXPECT_THAT(heard, ElementsAre("posted A"));
}

TEST_F(Leaderboards, ABoardIsWorthReadingFromAWhileAfterAPostUntilItsTopIsRead) {
  const auto isWorthReading = [] { return Boards().HasLeaderboardBeenUpdatedAndWaitTimeHasElapsed("A"); };
  EXPECT_FALSE(isWorthReading());
  Post("A", 5);
  EXPECT_FALSE(isWorthReading());
  // The wait counts from the post, so a whole period from here is surely enough.
  stage.Wait(Boards().GetAfterUpdateWaitPeriod());
  EXPECT_TRUE(isWorthReading());

  // Only a read of the top settles the matter; one around the player leaves the board worth
  // reading.
  Boards().QueueGetAroundPlayerLeaderboard("A", 3);
  Settle();
  EXPECT_TRUE(isWorthReading());
  Boards().QueueGetGlobalLeaderboard("A", 0, 3);
  Settle();
  EXPECT_FALSE(isWorthReading());
}

TEST_F(Leaderboards, TheCacheMakesABoardOnlyWhenAsked) {
  EXPECT_FALSE(Boards().GetLeaderboard("A"));
  const auto board = Boards().GetLeaderboard("A", true);
  // The board made by the call above is kept, so asking without the flag now finds the same one.
  // Its lists stay null until they are read.
  EXPECT_EQ(Boards().GetLeaderboard("A"), board);
  EXPECT_FALSE(board->globalEntries);

  // Each of the three calls without a name logs its error once, hence the 3 below, and the time
  // that was set is not kept.
  EXPECT_FALSE(Boards().GetLeaderboard("", true));
  Boards().SetLeaderboardUpdateTime("", 1);
  EXPECT_EQ(Boards().GetLeaderboardUpdateTime(""), 0);
  EXPECT_EQ(CountLogged("; leaderboardName is null or empty."), 3);
}

TEST_F(Leaderboards, QueuesWaitForTheLoginOfASoftRestart) {
  const auto cached = Boards().GetLeaderboard("Cached", true);
  // Holds the login back, so that the posts and reads below are queued while nobody is logged in.
  backend.On<LoginWithCustomIdRequest>().Delay(2);
  SessionManager::instance().RestartSession(false, false);
  // An empty id shows that the reset is over. Queued any earlier, they might still go out under
  // the old login.
  stage.WaitUntil([] { return Client().playFabId.empty(); }, "the client's reset");
  Boards().UpdateLeaderboard("A", 5);
  Boards().QueueGetAroundPlayerLeaderboard("A", 3);
  stage.Wait(1);
  EXPECT_TRUE(Boards().HasQueuedGetAroundPlayerLeaderboard("A"));

  stage.WaitUntilReady();
  Settle();
  EXPECT_THAT(heard, ElementsAre("around A", "posted A"));
  // The same player comes back, so the cache survives, unlike in the next test.
  EXPECT_EQ(Boards().GetLeaderboard("Cached"), cached);
}

TEST_F(Leaderboards, NothingOfOnePlayerReachesTheNext) {
  Post("Read", BEST);
  Boards().QueueGetAroundPlayerLeaderboard("Read", 3);
  // Leaves one post without an answer, so that the next one has to stay in the queue. With the
  // cached board and the waiting read, the manager then holds something of the old player in each
  // of its states.
  backend.On<UpdatePlayerStatisticsRequest>().Stall().Times(1);
  Post("Unconfirmed", 1);
  Boards().UpdateLeaderboard("Queued", 2);
  Boards().QueueGetGlobalLeaderboard("Queued", 0, 3);
  // Makes sure that there is a row to lose, or the check after the login would prove nothing.
  ASSERT_TRUE(Boards().GetCurrentUserLeaderboardEntry("Read"));
  sent.clear();

  LogInAs("another guest");
  EXPECT_FALSE(Boards().GetCurrentUserLeaderboardEntry("Read"));
  EXPECT_EQ(Boards().GetLeaderboardUpdateTime("Read"), 0);
  Post("Own", 3);
  // Neither the unanswered post nor the queued post and read may go out under the new login.
  EXPECT_THAT(sent, ElementsAre("post Own=3"));
}

TEST(LeaderboardsWithoutTheirDocument, WorkWithNoWait) {
  Stage stage;
  // Announced before the start, since that is when the document is loaded.
  ExpectError("Unable to load leaderboard config.");
  stage.Provide("data/config/LeaderboardConfig.json", "").Start();
  LeaderboardManager::instance().UpdateLeaderboard("A", 5);
  stage.Wait(0.1f);
  // Without a document the wait is zero, so the board is worth reading as soon as its post is
  // confirmed.
  EXPECT_TRUE(LeaderboardManager::instance().HasLeaderboardBeenUpdatedAndWaitTimeHasElapsed("A"));
  EXPECT_EQ(LocalBackend::instance().CountSent<UpdatePlayerStatisticsRequest>(), 1);
}

}  // namespace
