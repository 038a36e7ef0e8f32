/*
 * Runs whole starts of the game against the stage's backend and checks which save the player gets
 * and what becomes of the others. A test puts data into the account or leaves unsent progress on
 * the device, launches, and then compares the load context, the user in memory, the stored data
 * and the local preferences. The order matters: backend data and refusals are set up before the
 * launch that is to meet them. Quit ends a game in the regular way, while Kill stands for a
 * process that dies, after which only the backend and the device's preferences are left.
 */
#include "content/texts/LocalizationManager.h"
#include "crossword/level/ProgressionModel.h"
#include "economy/resources/ResourceModel.h"
#include "engine/core/Clock.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "save/SessionFixture.h"
#include "save/user/UserModel.h"
#include "services/notifications/NotificationManager.h"

namespace {

// The account is registered under the guest's id before the first launch, so a login finds it
// there, but without a save. A test that needs an account made by the login itself clears the id
// first.
class Loading : public SessionFixture {
 protected:
  void SetUp() override {
    account = Server().Store().AddPlayer(Credential::Guest(SessionManager::GetGuid(true)));
  }

  void Store(const TextMap& data) { Server().Store().UpdateUserData(account, data); }

  /// The backend never hears of these stars.
  void DieWithUnsentStars(int stars) {
    // The stall has to be in place before the save is sent. After the kill the stars are then
    // found on the device alone.
    Server().On<UpdateUserDataRequest>().Stall();
    User().SetCounter("Stars", stars);
    Session().SaveUserImmediately();
    Kill();
  }

  // Both steps belong together: the stage poses as the editor, and the configuration turns the
  // backend off there.
  void DisableBackend() {
    stage.Use({.isEditor = true});
    stage.Amend("data/config/environment.json", R"({ "playfab": { "enableInEditor": false } })");
  }

  std::string account;
};

TEST_F(Loading, ANewPlayersSaveIsWrittenBeforeStartUpEnds) {
  stage.Amend(
      "data/config/SessionConfig.json",
      R"({ "defaultUser": { "resources": { "Premium": { "amount": 7 } }, "counters": { "Old": 1 } } })");
  // Stops at the very moment the save arrives, so that the next line can show that the start is
  // still going on.
  stage.Launch().WaitUntil([&] { return !Stored("user", account).empty(); }, "the first save");
  EXPECT_FALSE(Session().initialized);
  EXPECT_EQ(Session().loadContext, LoadContext::NewUser);

  const auto user = UserModel::Deserialize(Stored("user"));
  EXPECT_EQ(user->resources.at("Premium")->amount, 7);
  EXPECT_TRUE(user->progression->revealStage);
  EXPECT_NEAR(user->timers.at("CreatedAt"), Clock::UnixTime(), 1);
  // Exactly one counter is expected, so the "Old" one of the configured default user must not get
  // into a new player's save, while its 7 Premium do.
  EXPECT_THAT(user->counters, testing::ElementsAre(testing::Pair("CreatedAt", user->timers.at("CreatedAt"))));

  std::vector<std::string> loads;
  for (const PlayerEvent& event : Events(""))
    if (event.name.starts_with("player_loaded")) loads.push_back(event.name);
  EXPECT_THAT(loads, testing::ElementsAre("player_loaded_new_user_data", "player_loaded_user_data"));
  EXPECT_EQ(Events("player_loaded_user_data")[0].body["resources"]["Premium"]["amount"].ToInt(), 7);
}

// Without an id the login has to make the account itself, and then the event for a new player's
// data is not sent.
TEST_F(Loading, AnAccountMadeByThisLoginIsNoNews) {
  SessionManager::SetGuid("");
  Start();
  EXPECT_TRUE(Events("player_loaded_new_user_data").empty());
}

// The account holds data, but no save, and that still counts as a new player. The 150 Premium and
// 3 hints show that the starting gifts were given, and the inbox stays as it was.
TEST_F(Loading, AGiftBeforeTheFirstStartMakesNobodyAnOldPlayer) {
  Store({{"adminInbox", R"({"inboxItems":[]})"}});
  Start();
  EXPECT_EQ(Session().loadContext, LoadContext::NewUser);
  const auto user = UserModel::Deserialize(Stored("user"));
  EXPECT_EQ(user->resources.at("Premium")->amount, 150);
  EXPECT_EQ(user->items.at("Hint"), 3);
  EXPECT_EQ(Stored("adminInbox"), R"({"inboxItems":[]})");
}

// Here the counters have a key of their own instead of being part of "user". They are taken over,
// the old key is left unchanged, and the missing creation time is filled in.
TEST_F(Loading, TheOlderLayoutIsReadAndLeftAlone) {
  Store({{"counters", R"({"Stars":5})"}});
  Start();
  EXPECT_EQ(Session().loadContext, LoadContext::PlayFab);
  EXPECT_EQ(StoredCounter("Stars"), 5);
  EXPECT_EQ(Stored("counters"), R"({"Stars":5})");
  EXPECT_GT(User().GetTimer("CreatedAt"), 0);
}

TEST_F(Loading, NoUnreadableSaveIsEverOverwritten) {
  ExpectError("Failed to deserialize UserModel");
  ExpectError("it is kept as userUnreadable");
  // Two kinds of unreadable: the first breaks off before its closing braces, the second is whole
  // JSON with a type that can't be loaded.
  const std::string first = R"({"counters":{"Stars":90)", second = R"({"progression":{"$type":"Later"}})";
  // The first text comes twice. The second time it is already kept, so it takes no third place,
  // and userUnreadable3 stays empty.
  for (const std::string& text : {first, second, first}) {
    Store({{"user", text}});
    stage.Launch();
    AcceptAlert();
    Settle();
    stage.Quit();
  }
  EXPECT_EQ(Stored("userUnreadable", account), first);
  EXPECT_EQ(Stored("userUnreadable2", account), second);
  EXPECT_EQ(Stored("userUnreadable3", account), "");
  EXPECT_EQ(LocalPrefsHelper::GetString("userUnreadable"), first);
  EXPECT_EQ(LocalPrefsHelper::GetString("userUnreadable2"), second);
}

// The alert is never accepted here. Up to that point nothing may be copied to the device, or each
// further launch could add another text.
TEST_F(Loading, UnreadableSavesThatThePlayerLeavesAloneDontFillTheDevice) {
  ExpectError("Failed to deserialize UserModel");
  for (const char* text : {"{one", "{two"}) {
    Store({{"user", text}});
    stage.Launch();
    WaitForAlert();
    Kill();
    EXPECT_EQ(LocalPrefsHelper::GetString("userUnreadable"), "");
  }
}

// Two saves compete: 3 stars on the device and a broken text on the backend. The stars win, but
// the broken text is still put aside before it is overwritten.
TEST_F(Loading, ARescueCopyIsPreferredToAnUnreadableSave) {
  Start();
  DieWithUnsentStars(3);
  Store({{"user", "{oops"}});
  ExpectError("Failed to deserialize UserModel");
  ExpectError("it is kept as userUnreadable");
  stage.Launch();
  AcceptAlert();
  Settle();
  EXPECT_EQ(StoredCounter("Stars"), 3);
  EXPECT_EQ(Stored("userUnreadable"), "{oops");
}

TEST_F(Loading, ARescueCopyIsUsedOnceAlsoWhenTheClockWentBack) {
  Start();
  // The copy is now dated more than an hour before the backend's save, so a choice by time alone
  // would drop it.
  Clock::SetUtcNow(Clock::UtcNow() - TimeSpan::Seconds(5000));
  DieWithUnsentStars(3);
  Start();
  EXPECT_EQ(Session().loadContext, LoadContext::PlayFabFromLocalStorage);
  EXPECT_EQ(StoredCounter("Stars"), 3);

  // The second start must load from the backend as usual, which shows that the copy was used up by
  // its delivery.
  stage.Quit().Start();
  EXPECT_EQ(Session().loadContext, LoadContext::PlayFab);
}

TEST_F(Loading, ALaterSaveOfAnotherDeviceBeatsTheRescueCopyWhichIsSetAside) {
  Start();
  for (int stars = 1; stars <= 4; ++stars) {
    DieWithUnsentStars(stars);
    // Dated a minute ahead, so that this save is later than the copy the killed game has just
    // left.
    Store({{"user", R"({"counters":{"Stars":50},"timers":{"SavedAt":)" +
                        std::to_string(Clock::UnixTime() + 60) + "}}"}});
    Start();
    EXPECT_EQ(User().GetCounter("Stars"), 50);
  }

  std::vector<int> setAside;
  for (const char* place : {"1", "2", "3", "4"}) {
    const std::string save = LocalPrefsHelper::GetString("RescueCopy_" + account + "_Overtaken" + place);
    if (const auto user = UserModel::Deserialize(save)) setAside.push_back(user->counters["Stars"]);
  }
  // Four copies were overtaken and three are kept, the latest first. The one with a single star
  // has dropped out, and the fourth place holds nothing that can be read.
  EXPECT_THAT(setAside, testing::ElementsAre(4, 3, 2));
}

// The game is killed behind the alert, with the delivery refused. The copy may go only when the
// backend has taken it, so the next start delivers it after all.
TEST_F(Loading, ARescueCopyOutlastsAFailedDelivery) {
  Start();
  DieWithUnsentStars(3);
  Server().On<UpdateUserDataRequest>().Refuse(Code::InternalError);
  stage.Launch();
  WaitForAlert();
  Kill();
  Start();
  EXPECT_EQ(StoredCounter("Stars"), 3);
}

// An invalid request would fail the same way at each start, unlike an internal error. So the start
// goes on without the copy, which is put with the unreadable saves instead of being lost.
TEST_F(Loading, ARescueCopyThatTheBackendWillNeverTakeLocksNobodyOut) {
  Start();
  DieWithUnsentStars(3);
  Server().On<UpdateUserDataRequest>().Refuse(Code::InvalidRequest).Times(1);
  ExpectError("it is kept as userUnreadable");
  Start();
  EXPECT_THAT(LocalPrefsHelper::GetString("userUnreadable"), testing::HasSubstr(R"("Stars":3)"));
}

TEST_F(Loading, WhatIsPlayedAfterARefusedRescueCopySurvivesADeath) {
  Start();
  DieWithUnsentStars(3);
  // The first write, that of the copy, is refused, and the ones after it get no answer. The 4
  // stars can then only come back from the device, so keeping a copy must work again after the
  // refusal.
  Server().On<UpdateUserDataRequest>().Refuse(Code::InvalidRequest).Times(1);
  Server().On<UpdateUserDataRequest>().Stall();
  ExpectError("it is kept as userUnreadable");
  stage.Launch().WaitUntilReady();
  Touch();
  User().SetCounter("Stars", 4);
  stage.Wait(3);
  Kill();
  Start();
  EXPECT_EQ(User().GetCounter("Stars"), 4);
}

TEST_F(Loading, ASaveFromAFirstDayWithAWrongDateBeginsToday) {
  const DateTime now = Clock::UtcNow();
  // The first start lies 1000 days ahead and the last of the list 1000 days back. Neither date may
  // stick: once the clock is right again, the creation time is within a minute of today.
  for (const DateTime date : {now.AddDays(1000), now, now, now.AddDays(-1000)}) {
    Clock::SetUtcNow(date);
    Start();
    stage.Quit();
  }
  Clock::SetUtcNow(now);
  Start();
  EXPECT_NEAR(User().GetTimer("CreatedAt"), now.ToUnixTime(), 60);
}

// A second load has to fetch the data anew. The user object is a different one, and the 3 stars
// saved after the login are in it.
TEST_F(Loading, LoadingAgainBringsWhatWasSavedSinceTheLogin) {
  Start();
  User().SetCounter("Stars", 3);
  Save();
  const auto before = User().GetUser();
  Session().StartRoutine(Session().LoadUser(true));
  Settle();
  EXPECT_NE(User().GetUser(), before);
  EXPECT_EQ(User().GetCounter("Stars"), 3);
}

TEST_F(Loading, NotificationsFollowTheNextLanguageTableOnce) {
  Store({{"user", "{}"}});
  Start();
  auto& notifications = NotificationManager::instance();
  // Plants a notification and announces a new table. If the list is empty afterwards, it was
  // rebuilt, since the planted one would otherwise still be there. The first announcement after a
  // start does that, the second doesn't.
  const auto isRebuiltByANewTable = [&] {
    notifications.ScheduleLocalNotification({.name = "Stale", .fireDate = Clock::Now()});
    LocalizationManager::OnLocalizationUpdated();
    stage.Wait(0.1f);
    return notifications.scheduledNotifications().empty();
  };
  stage.Wait(0.1f);
  EXPECT_TRUE(isRebuiltByANewTable());
  EXPECT_FALSE(isRebuiltByANewTable());
}

TEST_F(Loading, WithoutABackendTheSaveLivesOnTheDevice) {
  DisableBackend();
  Start();
  EXPECT_EQ(Session().loadContext, LoadContext::NewUser);
  User().SetCounter("Stars", 3);
  Session().RestartSession(false, false);
  Settle();
  EXPECT_EQ(Session().loadContext, LoadContext::LocalStorage);
  EXPECT_EQ(User().GetCounter("Stars"), 3);

  bool saved = false;
  Session().SaveUserImmediately([&] { saved = true; });
  // Checked without letting any time pass, so on the device the callback must come before
  // SaveUserImmediately returns.
  EXPECT_TRUE(saved);
  stage.Pause().Resume();
  // Neither count can be negative, so a sum of 0 means that no write and no script call was sent,
  // not even by the pause and the return.
  EXPECT_EQ(Writes() + Server().CountSent<ExecuteCloudScriptRequest>(), 0);
}

// The same care as with a backend: the broken text is put aside when the alert is accepted, and
// only then does a new game begin.
TEST_F(Loading, AnUnreadableSaveOnTheDeviceIsKept) {
  DisableBackend();
  SessionManager::SetLocalStorageUser("{oops");
  ExpectError("Failed to deserialize UserModel");
  ExpectError("it is kept as userUnreadable");
  stage.Launch();
  AcceptAlert();
  Settle();
  EXPECT_EQ(Session().loadContext, LoadContext::NewUser);
  EXPECT_EQ(LocalPrefsHelper::GetString("userUnreadable"), "{oops");
}

}  // namespace
