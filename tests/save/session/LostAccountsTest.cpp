// The backend loses all accounts. Whoever has played on this device finds their own game again, signed in or
// not.

#include <fmt/format.h>

#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/system/Files.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "modes/blitz/Blitz.h"
#include "modes/blitz/screen/BlitzLevelScreen.h"
#include "save/SessionFixture.h"
#include "ui/home/HomeScreen.h"
#include "ui/root/ViewManager.h"

namespace {

constexpr const char* GUEST = "";

// Play leaves a save on the device and in the backend, LoseAccounts swaps the backend's file
// alone, and the next start or sign-in has to recover from what the device kept.
class LostAccounts : public SessionFixture {
 protected:
  static int Stars() { return User().GetCounter("Stars"); }
  static void SignIn(const std::string& player) {
    // Both branches are cast to void because the two calls need not return the same type, which a
    // conditional expression would demand.
    player == GUEST ? void(Accounts().SignOut()) : void(Accounts().SignIn(player));
  }
  /// A star for each word. Gives the time at which the game was begun.
  int Play(const std::string& player, int stars) {
    SignIn(player);
    Start();
    User().SetCounter("Stars", stars);
    // The word count goes along with the stars, as in MakeSave. With saveUser off, the Save below
    // is what writes both.
    StatisticManager::instance().SetAllStatisticsContexts(StatisticName::SPELL_WORD_COUNT, stars,
                                                          /*saveUser=*/false);
    Save();
    // Tests hand this time to MakeSave to forge a save of the same game, so it is read before the
    // game quits.
    const int createdAt = User().GetCounter("CreatedAt");
    stage.Quit();
    return createdAt;
  }
  void LoseAccounts() {
    // The count outlives a single test, so each call opens a file of its own: backend1.db,
    // backend2.db and so on. Earlier files stay in place, and a test can go back to one with
    // UseFile.
    static int count = 0;
    Server().UseFile(Files::DataFolder() + "/backend" + std::to_string(++count) + ".db");
  }
  /// Two saves are of one game if it was begun at the same time.
  static std::string MakeSave(int createdAt, int stars, int cents = 0) {
    // Doubled braces come out as single ones. MakeSave(5, 60) ends in
    // "statistics":{"SpellWordCount":{"game":60}}, while 0 stars leave the statistics empty, like
    // those of somebody who has merely looked.
    return fmt::format(
        R"({{"counters":{{"CreatedAt":{},"Stars":{},"RealMoneySpent":{}}},"statistics":{{{}}}}})", createdAt,
        stars, cents, stars > 0 ? fmt::format(R"("SpellWordCount":{{"game":{}}})", stars) : "");
  }
  /// In the account that the backend has made since.
  static void SaveElsewhere(const std::string& player, const std::string& save, int writes = 20) {
    // Asking for the id also signs the player in on this device, and they stay signed in. Some
    // tests rely on that for their next start; one that needs the guest has to sign out again.
    const std::string id = std::to_string(Accounts().SignIn(player));
    auto& backend = Server().Store();
    // The game may have logged in to the new backend already, and then its account is used rather
    // than a second one added.
    const auto known = backend.FindPlayer(Credential::Publisher(id));
    const std::string account = known ? *known : backend.AddPlayer(Credential::Publisher(id));
    for (int write = 0; write < writes; ++write) backend.UpdateUserData(account, {{"user", save}});
  }
  // The key holds the id of the current login, so this is of use only once the client is logged in
  // to the account in question.
  static std::string GetOvertakenSave() {
    return LocalPrefsHelper::GetString("RescueCopy_" + Client().playFabId + "_Overtaken1");
  }
  // Hides the global Kill and signs out as well, so the next start is the guest's unless a player
  // signs in first. Call ::Kill to keep the sign-in across the restart.
  void Kill() {
    ::Kill();
    Accounts().SignOut();
  }
};

// With true the player changes while the game runs, with false between two runs.
class LostAccountsOf : public LostAccounts, public testing::WithParamInterface<bool> {};

TEST_P(LostAccountsOf, SeveralPlayersComeBackToEachOfThem) {
  const bool isInPlay = GetParam();
  Play("Ann", 90);
  Play("Bob", 60);
  Play(GUEST, 3);
  LoseAccounts();
  Start();
  // Players return more than once, to show that bringing back one game uses up no other. Cy
  // follows Bob and begins at 0, whereas Di, further down, follows the guest and takes the guest's
  // 3 along.
  for (const auto& [player, stars] : {std::pair{GUEST, 3},
                                      {"Ann", 90},
                                      {GUEST, 3},
                                      {"Ann", 90},
                                      {"Bob", 60},
                                      {"Cy", 0},
                                      {GUEST, 3},
                                      {"Bob", 60},
                                      {GUEST, 3}}) {
    SCOPED_TRACE(*player ? player : "guest");
    if (!isInPlay) stage.Quit();
    SignIn(player);
    if (!isInPlay) stage.Launch();
    Settle();
    EXPECT_EQ(Stars(), stars);
    EXPECT_EQ(StoredCounter("Stars"), stars);
  }
  SignIn("Di");  // who is new here
  Settle();
  EXPECT_EQ(Stars(), 3);
}
INSTANTIATE_TEST_SUITE_P(Moments, LostAccountsOf, testing::Bool(),
                         [](const auto& info) { return info.param ? "InPlay" : "AtAStart"; });

TEST_F(LostAccounts, AMereLookGivesWayToTheGuestWhoHasPlayed) {
  // Ann starts the game but earns no star, so her lost account holds nothing that could stand
  // against the guest's 300.
  Accounts().SignIn("Ann");
  Start();
  stage.Quit();
  Play(GUEST, 300);
  LoseAccounts();
  Start();
  Accounts().SignIn("Ann");
  Settle();
  EXPECT_EQ(Stars(), 300);
  EXPECT_EQ(SessionManager::GetGuid(false), "");
}

TEST_F(LostAccounts, TheDeviceThatHasMoreOfTheGameBringsItBack) {
  // This device holds 90 stars for the player. It wins against 60 or 0 of the same or an unplayed
  // game, but yields to 95, to 60 with money spent, and to 60 of a game begun at another time.
  const struct {
    const char* has;
    bool isSameGame;
    int stars, cents, expected;
  } others[] = {{"less", true, 60, 0, 90},
                {"less, but has paid", true, 60, 99, 60},
                {"more", true, 95, 0, 95},
                {"another game", false, 60, 0, 60},
                {"looked at it", false, 0, 0, 90}};
  int round = 0;
  for (const auto& [has, isSameGame, stars, cents, expected] : others)
    for (const bool isGuestInPlay : {true, false}) {
      SCOPED_TRACE(testing::Message()
                   << "the other " << has << (isGuestInPlay ? ", in play" : ", at a start"));
      // A new name each round, "Ann 1" to "Ann 10", keeps the saves of earlier rounds out of this
      // one.
      const std::string player = "Ann " + std::to_string(++round);
      const int createdAt = Play(player, 90);
      const std::string save = MakeSave(isSameGame ? createdAt : 5, stars, cents);
      Play(GUEST, 3);
      LoseAccounts();
      SaveElsewhere(player, save);
      // SaveElsewhere has left the player signed in. Signing out makes the guest start, and the
      // SignIn below then changes players in the running game; otherwise the start is already the
      // player's.
      if (isGuestInPlay) Accounts().SignOut();
      Start();
      Accounts().SignIn(player);
      Settle();
      EXPECT_EQ(Stars(), expected);
      EXPECT_EQ(StoredCounter("Stars"), expected);
      // Where 90 wins, the backend's save was replaced, and it has to be found on the device
      // unaltered.
      if (expected == 90) EXPECT_EQ(GetOvertakenSave(), save) << "for whoever helps the player";
      stage.Quit();
    }
}

TEST_F(LostAccounts, WhatGivesWayIsKeptThoughTheGameDiesInThatMoment) {
  const std::string save = MakeSave(Play("Ann", 90), 60);
  LoseAccounts();
  SaveElsewhere("Ann", save);
  Server().On<UpdateUserDataRequest>().DropAnswer().Times(1);
  // The write has arrived but its answer is dropped, so the game dies without knowing that it
  // succeeded. The replaced save must be on the device by then.
  stage.Launch().WaitUntil([] { return StoredCounter("Stars") == 90; }, "the write");
  Kill();
  Accounts().SignIn("Ann");
  Start();
  EXPECT_EQ(Stars(), 90);
  EXPECT_EQ(GetOvertakenSave(), save);
}

/// While a phone brings its game back, or is cut off at that and lies in a drawer, a tablet is played.
TEST_F(LostAccounts, ADeviceThatComesLateAsksAnew) {
  // Stars decide, not the number of writes: Ann's tablet wins with 95 after one write, Bob's loses
  // with 60 after twenty. Cy's phone stays alive and must still notice the 95 that came in
  // between.
  const struct {
    const char* player;
    bool isCutOff;
    int starsElsewhere, writes, expected;
  } cases[] = {{"Ann", true, 95, 1, 95}, {"Bob", true, 60, 20, 90}, {"Cy", false, 95, 1, 95}};
  for (const auto& [player, isCutOff, starsElsewhere, writes, expected] : cases) {
    SCOPED_TRACE(player);
    const int createdAt = Play(player, 90);
    LoseAccounts();
    const int before = Writes();
    // Delaying the first write opens a gap in which the tablet's save can get in.
    Server().On<UpdateUserDataRequest>().Delay(1).Times(1);
    stage.Launch().WaitUntil([=] { return Writes() > before; }, "the write");
    if (isCutOff) Kill();
    // Kill has signed the player out; this call signs them in again, so the start below is theirs.
    SaveElsewhere(player, MakeSave(createdAt, starsElsewhere), writes);
    if (isCutOff) Start();
    Settle();
    EXPECT_EQ(Stars(), expected);
    EXPECT_EQ(StoredCounter("Stars"), expected);
    stage.Quit();
  }
}

/// The account that the guest's id led to has become Ann's: to the device it looks lost.
TEST_F(LostAccounts, ADeviceRestoredFromABackupTakesNothingFromAnAccountThatIsNot) {
  Play(GUEST, 60);
  const TempFolder backup;
  CopySettings(Files::DataFolder(), backup.path);
  Play("Ann", 90);
  // 70 is less than Ann's 90 and 120 is more. Neither may replace it, since her account still
  // exists.
  for (const int stars : {70, 120}) {
    SCOPED_TRACE(stars);
    CopySettings(backup.path, Files::DataFolder());
    Play(GUEST, stars);
    Accounts().SignIn("Ann");
    Start();
    EXPECT_EQ(Stars(), 90);
    EXPECT_EQ(StoredCounter("Stars"), 90);
    stage.Quit();
  }
}

/// An operator finds the lost accounts, and they are lost again.
TEST_F(LostAccounts, WhatWasPlayedInTheMeantimeOutlastsThatTheyAreFound) {
  const std::string found = Server().Store().File();
  for (const char* player : {"Ann", GUEST}) {
    SCOPED_TRACE(player);
    Server().UseFile(found);
    Play(player, 90);
    LoseAccounts();
    const std::string made = Server().Store().File();
    int stars = 90;
    // The backends take turns, and each is behind when its turn comes: 90 is brought to the new
    // one and played up to 100, then the old one still has 90 and must receive the 100.
    for (const std::string& file : {made, found, made, found}) {
      Server().UseFile(file);
      Start();
      EXPECT_EQ(Stars(), stars);
      EXPECT_EQ(StoredCounter("Stars"), stars);
      stage.Quit();
      Play(player, stars += 10);
    }
  }
}

/// The game dies in each frame until Ann's is back, and who comes back has signed out.
TEST_F(LostAccounts, AKillAtAnyMomentCostsNobodyTheirGame) {
  Play("Ann", 90);
  Play(GUEST, 3);
  const std::string mark = SessionManager::ANON_GUID_DATA_PROCESSED + SessionManager::GetGuid(false);
  bool isBack = false;
  for (int frames = 0; !isBack; ++frames) {
    SCOPED_TRACE(frames);
    LoseAccounts();
    // The mark belongs to this guest's id. Resetting it lets each round meet the guest in the same
    // state.
    LocalPrefsHelper::SetBool(mark, false, true);
    Accounts().SignIn("Ann");
    stage.Launch();
    stage.WaitUntil([] { return Client().isHarbindaLoginRequestPending(); }, "the login");
    // Round 0 kills as soon as the login is pending, round 1 a sixtieth of a second later, and so
    // on until Ann's 90 stars are stored before the kill.
    for (int frame = 0; frame < frames; ++frame) stage.Wait(1.f / 60);
    isBack = StoredCounter("Stars") == 90;
    Kill();

    Start();
    ASSERT_EQ(Stars(), 3);
    Accounts().SignIn("Ann");
    Settle();
    ASSERT_EQ(Stars(), 90);
    stage.Quit();
    Accounts().SignOut();
  }
}

TEST_F(LostAccounts, AGuestWhoHasStayedGoesAlongWithWhoeverIsNew) {
  for (const char* player : {"Cy", "Di"}) {
    SCOPED_TRACE(player);
    Play("Ann", 90);
    Play(GUEST, 3);
    LoseAccounts();
    // Cy already has an account with an empty game in the new backend, Di has none. Both must get
    // the guest's 300.
    if (*player == 'C')  // who has looked at the game on another device
      SaveElsewhere(player, MakeSave(5, 0));
    Accounts().SignIn("Ann");
    Start();
    ASSERT_EQ(Stars(), 90);
    stage.Quit();
    Play(GUEST, 300);

    Start();
    Accounts().SignIn(player);
    if (*player == 'D') {  // before the backend hears of it
      stage.WaitUntil([] { return Client().isLinkHarbindaRequestPending(); }, "the link");
      ::Kill();
      Start();
    }
    Settle();
    EXPECT_EQ(Stars(), 300);
    stage.Quit();
  }
}

TEST_F(LostAccounts, WaitForTheEndOfARunAgainstTheClock) {
  Play("Ann", 90);
  Play(GUEST, 3);
  LoseAccounts();
  Start();
  Blitz::Play(stage);
  Accounts().SignIn("Ann");
  // Ten seconds would be ample for a login, yet the run must go on with the guest's 3 stars.
  stage.Wait(10);
  EXPECT_TRUE(World::Find<BlitzLevelScreen>());
  EXPECT_EQ(Stars(), 3);
  ViewManager::instance().LoadScreen<HomeScreen>(nullptr, false, false);
  // The login begins once the run has been left, so it is awaited before Settle.
  stage.WaitUntil([] { return Client().authContext == PlayFabManager::AuthContext::Harbinda; }, "the login");
  Settle();
  EXPECT_EQ(Stars(), 90);
}

}  // namespace
