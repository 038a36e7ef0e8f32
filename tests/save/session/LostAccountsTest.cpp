// The backend loses all accounts. Whoever has played on this device finds their own game again, signed in or
// not.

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

class LostAccounts : public SessionFixture {
 protected:
  static int Stars() { return User().GetCounter("Stars"); }
  static void SignIn(const std::string& player) {
    player == GUEST ? void(Accounts().SignOut()) : void(Accounts().SignIn(player));
  }
  /// Gives the account.
  std::string Play(const std::string& player, int stars) {
    SignIn(player);
    Start();
    User().SetCounter("Stars", stars);
    StatisticManager::instance().IncrementStatistic(StatisticName::SPELL_WORD_COUNT);
    Save();
    const std::string account = Client().playFabId;
    stage.Quit();
    return account;
  }
  void LoseAccounts() {
    static int count = 0;
    Server().UseFile(Files::DataFolder() + "/backend" + std::to_string(++count) + ".db");
  }
  void Kill() {
    ::Kill();
    Accounts().SignOut();
  }
};

class LostAccountsOf : public LostAccounts, public testing::WithParamInterface<bool> {};

TEST_P(LostAccountsOf, SeveralPlayersComeBackToEachOfThem) {
  const bool isInPlay = GetParam();
  Play("Ann", 90);
  Play("Bob", 60);
  Play(GUEST, 3);
  LoseAccounts();
  Start();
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

TEST_F(LostAccounts, WhatAnotherDeviceHasPlayedSinceCounts) {
  Play("Ann", 90);
  Play(GUEST, 3);
  LoseAccounts();
  const std::string ann = std::to_string(Accounts().SignIn("Ann"));
  Accounts().SignOut();
  Server().Store().UpdateUserData(Server().Store().AddPlayer(Credential::Publisher(ann)),
                                  {{"user", R"({"counters":{"Stars":95}})"}});
  Start();
  Accounts().SignIn("Ann");
  Settle();
  EXPECT_EQ(Stars(), 95);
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
    LocalPrefsHelper::SetBool(mark, false, true);
    Accounts().SignIn("Ann");
    stage.Launch();
    stage.WaitUntil([] { return Client().isHarbindaLoginRequestPending(); }, "the login");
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
    if (*player == 'C') {  // who has looked at the game on another device
      const std::string cy = std::to_string(Accounts().SignIn("Cy"));
      Server().Store().UpdateUserData(Server().Store().AddPlayer(Credential::Publisher(cy)),
                                      {{"user", R"({"counters":{"CreatedAt":5,"Looks":1},"statistics":{}})"}});
    }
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
  stage.Wait(10);
  EXPECT_TRUE(World::Find<BlitzLevelScreen>());
  EXPECT_EQ(Stars(), 3);
  ViewManager::instance().LoadScreen<HomeScreen>(nullptr, false, false);
  stage.WaitUntil([] { return Client().authContext == PlayFabManager::AuthContext::Harbinda; }, "the login");
  Settle();
  EXPECT_EQ(Stars(), 90);
}

}  // namespace
