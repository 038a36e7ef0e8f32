// A guest signs in to an account of the publisher: whose game goes on, and whose gifts wait.

#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceModel.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "rewards/inbox/Post.h"
#include "save/SessionFixture.h"

namespace {

std::string Inbox(const std::string& gifts) {
  return R"({"inboxItems":[)" + gifts + "]}";
}

// The usual course of a test: RegisterAnn puts an account on the backend, PlayAsGuest leaves a
// guest with stars and gifts, then Ann signs in and Settle lets the move end. The stars tell whose
// game went on, and Post::Waiting tells whose gifts came along.
class GuestSignsIn : public SessionFixture {
 protected:
  static int Stars() { return User().GetCounter("Stars"); }
  // Raises the word count along with the stars, because stars alone don't make a game played: an
  // account with 90 of them but empty statistics still gives way.
  static void Win(int stars) {
    User().SetCounter("Stars", stars);
    StatisticManager::instance().IncrementStatistic(StatisticName::SPELL_WORD_COUNT);
  }
  /// An account for Ann on the backend, with this data.
  static std::string RegisterAnn(const TextMap& data) {
    // Signs in just to learn the id under which the backend has to know her. The sign-out below
    // makes the next start a guest's.
    const auto account =
        Server().Store().AddPlayer(Credential::Publisher(std::to_string(Accounts().SignIn("Ann"))));
    if (!data.empty()) Server().Store().UpdateUserData(account, data);
    Accounts().SignOut();
    return account;
  }
  /// A guest, who has an unopened gift, wins so many stars. Gives the account.
  std::string PlayAsGuest(int stars) {
    Start();
    Win(stars);
    Save();
    // Written straight to the store after the save, so that the gifts come from the backend and
    // not from the guest's own game. The gift of 99 is the opened one and must not turn up in
    // Post::Waiting().
    Server().Store().UpdateUserData(Client().playFabId,
                                    {{"adminInbox", Inbox(Post::Gift(10, 1) + "," + Post::Gift(99, 2, 3))}});
    return Client().playFabId;
  }
  // Hides the global Kill and signs out as well, so the next start is a guest's unless the test
  // signs in again. A test that needs Ann to stay signed in calls ::Kill.
  void Kill() {
    ::Kill();
    Accounts().SignOut();
  }
};

// What Ann's account holds, and what is expected after a guest with 3 stars and a waiting gift of
// 10 has signed in to it.
struct Account {
  const char* name;
  TextMap data;
  // 3 if the guest's game goes on, 90 if the account's does.
  int stars;
  // The amounts in the order in which they wait, the account's before the guest's. The guest's 10
  // is among them exactly where the guest's game goes on.
  std::vector<int> gifts;
};
// A gift, a first start that broke off or empty statistics don't keep an account from giving way.
// A payment, a completed level or data in the older layout do.
const Account ACCOUNTS[] = {
    {"Empty", {}, 3, {10}},
    {"WithAGiftAlone", {{"adminInbox", Inbox(Post::Gift(20, 4))}}, 3, {20, 10}},
    {"WhoseFirstStartBrokeOff",
     {{"user",
       R"({"counters":{"CreatedAt":5},"timers":{"CreatedAt":5,"SavedAt":5},"tags":{"LastPlay":"a:1"}})"}},
     3,
     {10}},
    {"InWhichNobodyHasSpelledAWord",
     {{"user", R"({"counters":{"Stars":90},"statistics":{}})"}, {"adminInbox", Inbox(Post::Gift(20, 4, 5))}},
     3,
     {20, 10}},
    {"Played",
     {{"user", R"({"counters":{"Stars":90}})"}, {"adminInbox", Inbox(Post::Gift(20, 4))}},
     90,
     {20}},
    {"ThatHasOnlyPaid",
     {{"user", R"({"counters":{"Stars":90},"statistics":{},"flags":{"IsPayer":true}})"}},
     90,
     {}},
    {"WonByHintsAlone",
     {{"user", R"({"counters":{"Stars":90},"statistics":{"CrossLevelsCompleted":{"game":3}}})"}},
     90,
     {}},
    {"PlayedInTheOlderLayout", {{"counters", R"({"Stars":90})"}}, 90, {}},
};

// The flag tells whether Ann signs in while the guest's game runs or between two runs.
class GuestSignsInTo : public GuestSignsIn, public testing::WithParamInterface<std::tuple<Account, bool>> {};

TEST_P(GuestSignsInTo, AnAccount) {
  const auto& [account, isPlaying] = GetParam();
  const std::string ann = RegisterAnn(account.data), guest = PlayAsGuest(3);
  if (!isPlaying) stage.Quit();
  Accounts().SignIn("Ann");
  if (!isPlaying) stage.Launch();
  Settle();
  // The second round repeats the checks after a restart, which has to come to the same result from
  // what was stored.
  for (const char* moment : {"at once", "at the next start"}) {
    SCOPED_TRACE(moment);
    EXPECT_EQ(Client().playFabId, ann);
    EXPECT_EQ(Stars(), account.stars);
    EXPECT_EQ(StoredCounter("Stars"), account.stars);
    EXPECT_EQ(Post::Waiting(), account.gifts);
    // The device gives up the guest's GUID once the move is done, and the flag below records which
    // guest it was.
    EXPECT_EQ(SessionManager::GetGuid(false), "");
    EXPECT_TRUE(User().GetFlag(SessionLogin::FORMER_GUEST + guest));
    stage.Quit().Start();
  }
}

std::string NameOf(const testing::TestParamInfo<GuestSignsInTo::ParamType>& info) {
  const auto& [account, isPlaying] = info.param;
  return std::string(account.name) + (isPlaying ? "InPlay" : "AtAStart");
}
// Eight accounts, each in play and at a start, make 16 tests.
INSTANTIATE_TEST_SUITE_P(Accounts, GuestSignsInTo,
                         testing::Combine(testing::ValuesIn(ACCOUNTS), testing::Bool()), NameOf);

TEST_F(GuestSignsIn, ToASaveOfALaterVersionAndMayGoOnWithTheirOwn) {
  const std::string later = R"({"progression":{"$type":"Later"}})", ann = RegisterAnn({{"user", later}});
  PlayAsGuest(3);
  stage.Quit();
  Accounts().SignIn("Ann");
  ExpectError("Failed to deserialize UserModel");
  ExpectError("it is kept as userUnreadable");
  // The first round dies at the alert, and ::Kill keeps Ann signed in, so the second meets the
  // same question. Until the alert is accepted, her save has to stay on the backend unchanged.
  for (const bool isAccepted : {false, true}) {
    stage.Launch();
    WaitForAlert();
    EXPECT_EQ(Stored("user", ann), later);
    isAccepted ? AcceptAlert() : ::Kill();
  }
  Settle();
  EXPECT_EQ(StoredCounter("Stars", ann), 3);
  EXPECT_EQ(Stored("userUnreadable", ann), later);
}

TEST_F(GuestSignsIn, WithASaveOfALaterVersionThatIsKept) {
  const std::string later = R"({"progression":{"$type":"Later"}})";
  RegisterAnn({{"user", R"({"counters":{"Stars":90}})"}});
  // The guest's account is filled by hand, since this game can't write a save that it is unable to
  // read.
  const std::string guest =
      Server().Store().AddPlayer(Credential::Guest(SessionManager::GetGuid(/*createIfNullOrEmpty=*/true)));
  Server().Store().UpdateUserData(guest, {{"user", later}});
  Accounts().SignIn("Ann");
  ExpectError("Failed to deserialize UserModel");
  ExpectError("it is kept as userUnreadable");
  Start();
  EXPECT_EQ(Stars(), 90);
  EXPECT_EQ(LocalPrefsHelper::GetString("userUnreadable"), later);
}

TEST_F(GuestSignsIn, ToALookAtALaterVersionThatIsKept) {
  // The empty statistics mark this as a look even though the model can't be read. It yields to the
  // guest's play, and the test has no alert to accept.
  const std::string later = R"({"progression":{"$type":"Later"},"statistics":{}})";
  RegisterAnn({{"user", later}});
  PlayAsGuest(3);
  ExpectError("Failed to deserialize UserModel");
  ExpectError("it is kept as userUnreadable");
  Accounts().SignIn("Ann");
  Settle();
  EXPECT_EQ(Stars(), 3);
  EXPECT_EQ(LocalPrefsHelper::GetString("userUnreadable"), later);
}

/// The second write then finds what the first has brought there.
TEST_F(GuestSignsIn, AndTheirOpenedGiftStaysSoThoughAnAnswerIsLost) {
  RegisterAnn({});
  PlayAsGuest(3);
  stage.Quit();
  Accounts().SignIn("Ann");
  // The backend carries out this write, but the game never hears of it and has to write again.
  Server().On<UpdateUserDataRequest>().DropAnswer().Times(1);
  Start();
  EXPECT_EQ(Stars(), 3);
  EXPECT_THAT(Post::Waiting(), testing::ElementsAre(10));
}

/// The game dies in each frame of the move, and who comes back has signed out.
TEST_F(GuestSignsIn, AfterAMoveThatBrokeOffAnywhereTheirLaterGameCounts) {
  RegisterAnn({});
  PlayAsGuest(3);
  stage.Quit();
  const std::string guid = SessionManager::GetGuid(false);
  int stars = 3;
  // Each round lives one frame longer after the login was sent. When the first has died, the guest
  // still has 3 stars and wins a fourth, so the second has to find 4. The loop ends when the GUID
  // is gone, the sign that the move went through.
  for (int frames = 1; SessionManager::GetGuid(false) == guid; ++frames) {
    SCOPED_TRACE(frames);
    Accounts().SignIn("Ann");
    stage.Launch();
    stage.WaitUntil([] { return Client().isHarbindaLoginRequestPending(); }, "the login");
    for (int frame = 0; frame < frames; ++frame) stage.Wait(1.f / 60);
    Kill();
    if (SessionManager::GetGuid(false) != guid) break;

    Start();
    EXPECT_EQ(Stars(), stars);
    Win(++stars);
    Save();
    stage.Quit();
  }
  // Makes sure that at least one round died before the move was done.
  EXPECT_GT(stars, 3);
  // The account may by now hold a copy that an earlier round brought. The guest's latest count has
  // to win over it.
  Accounts().SignIn("Ann");
  Start();
  EXPECT_EQ(Stars(), stars);
}

/// Ann has begun on this device, signed out and played as a guest, and signs in once more.
struct DeviceOfAnn {
  const char* name;
  bool isFirstStartBrokenOff;
  // Expected after the last sign-in: 3 is the guest's game, 90 the one that Ann played on this
  // device.
  int stars;
};
class GuestSignsInAgain : public GuestSignsIn, public testing::WithParamInterface<DeviceOfAnn> {};

TEST_P(GuestSignsInAgain, OnADeviceThatKnowsTheAccount) {
  Accounts().SignIn("Ann");
  if (GetParam().isFirstStartBrokenOff) {
    // With its first write stalled, the game dies before the backend has answered it.
    Server().On<UpdateUserDataRequest>().Stall();
    stage.Launch().WaitUntil([] { return Writes() > 0; }, "the first write");
  } else {
    Start();
    Win(90);
    Save();
    // The save goes from the backend alone. The device then has the only copy of a played game,
    // which has to count although the account seems to have none.
    Server().Store().UpdateUserData(Client().playFabId, {}, {"user"});  // which the backend loses
  }
  Kill();

  PlayAsGuest(3);
  Accounts().SignIn("Ann");
  Settle();
  EXPECT_EQ(Stars(), GetParam().stars);
  EXPECT_EQ(StoredCounter("Stars"), GetParam().stars);
}

const DeviceOfAnn DEVICES[] = {{"AfterAFirstStartThatBrokeOff", true, 3},
                               {"WithTheOnlyCopyOfAGame", false, 90}};
INSTANTIATE_TEST_SUITE_P(Devices, GuestSignsInAgain, testing::ValuesIn(DEVICES),
                         [](const auto& info) { return info.param.name; });

TEST_F(GuestSignsIn, ToAnAccountInWhichNobodyHasSpelledAWord) {
  // Here the game itself starts the account, on the same device. No word is spelled in it, so it
  // still has to give way.
  Accounts().SignIn("Ann");
  Start();
  stage.Quit();
  Accounts().SignOut();
  PlayAsGuest(3);
  Accounts().SignIn("Ann");
  Settle();
  EXPECT_EQ(Stars(), 3);
  stage.Quit().Start();
  EXPECT_EQ(StoredCounter("Stars"), 3);
  EXPECT_THAT(Post::Waiting(), testing::ElementsAre(10));
}

TEST_F(GuestSignsIn, WithASaveOfTheOlderLayout) {
  RegisterAnn({{"user", R"({"counters":{"CreatedAt":5}})"}});
  const std::string guest =
      Server().Store().AddPlayer(Credential::Guest(SessionManager::GetGuid(/*createIfNullOrEmpty=*/true)));
  // The older layout keeps the counters under a key of their own and not inside "user".
  Server().Store().UpdateUserData(guest, {{"counters", R"({"Stars":3})"}});
  Accounts().SignIn("Ann");
  Start();
  EXPECT_EQ(Stars(), 3);
}

TEST_F(GuestSignsIn, AfterAMoveThatFailedTheirLaterGameCounts) {
  RegisterAnn({{"adminInbox", Inbox(Post::Gift(20, 4))}});
  PlayAsGuest(3);
  stage.Quit();
  Accounts().SignIn("Ann");
  // The refused write ends the move with an alert. Kill then signs out, so the next start is the
  // guest's again.
  Server().On<UpdateUserDataRequest>().Refuse(Code::InternalError);
  stage.Launch();
  WaitForAlert();
  Kill();

  Start();
  // Playing on takes the guest from 3 to 5, and the second sign-in has to bring this state, not
  // that of the failed move.
  User().SetCounter("Stars", 5);
  Save();
  Accounts().SignIn("Ann");
  Settle();
  EXPECT_EQ(StoredCounter("Stars"), 5);
  EXPECT_THAT(Post::Waiting(), testing::ElementsAre(20, 10));
}

TEST_F(GuestSignsIn, AGiftThatComesDuringTheMoveIsKept) {
  const std::string ann = RegisterAnn({});
  PlayAsGuest(3);
  stage.Quit();
  Accounts().SignIn("Ann");
  // The delay leaves a gap in which the gift of 20 arrives. A move that simply stored the inbox it
  // had read before would lose it.
  Server().On<UpdateUserDataRequest>().Delay(1).Times(1);
  stage.Launch().WaitUntil([] { return Client().isUpdateUserDataRequestPending(); }, "the write");
  Server().Store().UpdateUserData(ann, {{"adminInbox", Inbox(Post::Gift(20, 4))}});
  Settle();
  EXPECT_EQ(Stars(), 3);
  EXPECT_THAT(Post::Waiting(), testing::ElementsAre(20, 10));
}

TEST_F(GuestSignsIn, TheRewardGoesToTheGameThatGoesOn) {
  const auto gems = [] { return ResourceManager::instance().GetResourceAmount("Premium"); };
  RegisterAnn({{"user", R"({"counters":{"Stars":90},"flags":{"HarbindaLoginRewardsGranted":true}})"}});
  const std::string guest = PlayAsGuest(3);
  // Read before the sign-in, because afterwards gems() gives the amount in Ann's game.
  const int before = gems();
  Accounts().SignIn("Ann");
  Settle();
  EXPECT_EQ(Stars(), 90);
  // Ann's flag says that her game has had the reward. The guest's stored save must not have gained
  // gems in its place, and no transaction may be recorded.
  EXPECT_EQ(UserModel::Deserialize(Stored("user", guest))->resources["Premium"]->amount, before);
  EXPECT_TRUE(Accounts().Events("economy_transactions").empty());
}

}  // namespace
