// A player's progress, when files and devices misbehave.

#include <sys/resource.h>

#include <csignal>
#include <filesystem>

#include "content/texts/Localization.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/system/Files.h"
#include "engine/system/LocalSettings.h"
#include "engine/text/Label.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "save/SessionFixture.h"
#include "save/session/AdminInboxMerge.h"
#include "save/user/UserModel.h"

namespace {

namespace fs = std::filesystem;

/// No file grows or changes while one lives.
class FullDisk {
 public:
  // A soft limit of 0 on file size makes writes to files fail throughout the process, while
  // reading still works. Keep an instance in a narrow scope.
  FullDisk() {
    // By default this signal would end the process at the first write beyond the limit. Ignored,
    // it lets the write return an error that the game can handle.
    std::signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &m_before);
    // The hard limit stays as it was, since without privileges a process could not raise it again
    // and the destructor would fail to restore the old state.
    const rlimit nothing{0, m_before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &nothing);
  }
  ~FullDisk() { setrlimit(RLIMIT_FSIZE, &m_before); }

 private:
  rlimit m_before;
};

class Misfortune : public SessionFixture {
 protected:
  // Every test of this fixture begins with a guest who has 3 stars, both in play and in the
  // backend.
  void SetUp() override {
    Start();
    User().SetCounter("Stars", 3);
    Save();
    // Waiting out the queue period keeps a write left over from the setup from mixing with those
    // that a test counts or disturbs.
    stage.Wait(Session().GetQueueSavePeriod() + 1);
    account = Client().playFabId;
  }

  enum class Player { Active, Idle };
  // Changes the stored save directly in the backend, so the running game hears nothing of it until
  // it next talks to the backend.
  void SaveOnAnotherDevice(int stars, Player player = Player::Active) {
    const auto user = UserModel::Deserialize(Stored("user", account));
    user->counters["Stars"] = stars;
    // A minute ahead of the clock makes this save later than what the device has just written.
    user->timers["SavedAt"] = Clock::UnixTime() + 60;
    // A new tag tells that somebody played. It contains the stars, so saves with 50 and 51 differ.
    // An idle device leaves the tag alone and brings merely a later date.
    if (player == Player::Active)
      user->tags[RescueCopy::LAST_PLAY] = "another device:" + std::to_string(stars);
    Server().Store().UpdateUserData(account, {{"user", UserModel::Serialize(*user)}});
  }
  // Uses the account noted in SetUp, so it also works after a restart has led to another login.
  std::string GetOvertakenSave() const {
    return LocalPrefsHelper::GetString("RescueCopy_" + account + "_Overtaken1");
  }

  std::string account;
};

// The name becomes the ending of the test's name, and apply receives the full path of a closed
// file.
struct Damage {
  const char* name;
  void (*apply)(const std::string& file);
};
const Damage DAMAGES[] = {
    {"Deleted", [](const std::string& file) { fs::remove(file); }},
    {"Emptied", [](const std::string& file) { fs::resize_file(file, 0); }},
    {"Cut", [](const std::string& file) { fs::resize_file(file, fs::file_size(file) / 2 + 1); }},
    {"LastPageZeroed",
     [](const std::string& file) {
       const auto size = fs::file_size(file);
       // Shrinking and growing again fills the end with zeros: of 10000 bytes the first 5904
       // survive, of 3000 none do. The size stays the same, so it gives no hint of the damage.
       fs::resize_file(file, size - std::min<uintmax_t>(size, 4096));
       fs::resize_file(file, size);
     }},
};

class DamagedData : public Misfortune, public testing::WithParamInterface<Damage> {
 protected:
  /// The game is closed, and so are its files.
  void Harm(const std::string& name) {
    stage.Quit();
    Server().Store().Close();
    const std::string folder = Files::DataFolder();
    const TempFolder elsewhere;
    Files::SetDataFolder(elsewhere.path);
    // Opening the settings in an empty folder lets go of the real file, which can then be harmed
    // without an open handle writing over the damage. The real folder is put back before the next
    // start.
    LocalSettings::Open();
    GetParam().apply(folder + '/' + name);
    Files::SetDataFolder(folder);
    // These are allowed rather than expected, because which of them appears depends on the file
    // and on the kind of damage.
    AllowError("The backend's file is damaged");
    AllowError("The settings are lost");
    AllowError("The publisher's accounts are damaged");
  }
};

TEST_P(DamagedData, OfTheBackendIsMadeGoodFromTheDevice) {
  Harm("backend.db");
  Start();
  EXPECT_EQ(User().GetCounter("Stars"), 3);
  EXPECT_EQ(StoredCounter("Stars"), 3);
}

TEST_P(DamagedData, OfTheBackendIsMadeGoodForAPlayerWhoHasJustSignedIn) {
  Accounts().SignIn("Ann");
  // Ann's sign-in has to be complete before the harm, or the test would be about an interrupted
  // sign-in instead.
  Settle();
  Harm("backend.db");
  Start();
  EXPECT_EQ(StoredCounter("Stars"), 3);
}

// The guest's id is kept in the settings and in guest.id. This test harms the one and a later test
// the other, and either must be enough to reach the same account.
TEST_P(DamagedData, InTheSettingsLeavesTheGuestTheirAccount) {
  Harm("settings.db");
  Start();
  EXPECT_EQ(Client().playFabId, account);
  EXPECT_EQ(User().GetCounter("Stars"), 3);
}

TEST_P(DamagedData, InThePublishersFileLeavesItsUsersTheirAccounts) {
  Accounts().SignIn("Ann");
  Settle();
  Harm("publisher-accounts.json");
  Start();
  EXPECT_EQ(Client().playFabId, account);
  EXPECT_EQ(User().GetCounter("Stars"), 3);
}

TEST_P(DamagedData, InTheGuestsFileLeavesThemTheirAccount) {
  Harm("guest.id");
  Start();
  EXPECT_EQ(Client().playFabId, account);
}

TEST(GuestId, OutlastsAWrongLetterAndAnEarlierGamesFile) {
  const Stage stage;
  const std::string file = Files::DataFolder() + "/guest.id", id = SessionManager::GetGuid(true);
  const std::string sound = Files::Read(file).value();
  std::string wrong = id;
  wrong[0] = wrong[0] == 'a' ? 'b' : 'a';  // it still looks like an id
  // The three lines are a wrong id with the ending of the right one, a wrong id alone, and the
  // right id alone. In each case the settings still know the id, and reading it must also restore
  // the file.
  for (const std::string& line : {wrong + sound.substr(id.size()), wrong + '\n', id + '\n'}) {
    Files::Replace(file, line);
    EXPECT_EQ(SessionManager::GetGuid(false), id) << line;
    EXPECT_EQ(Files::Read(file), sound);
  }
  Files::Replace(file, id + '\n');
  // Now the settings no longer know the id, and the file with the bare id has to do by itself.
  LocalSettings::Delete("guid");
  EXPECT_EQ(SessionManager::GetGuid(false), id);
}

INSTANTIATE_TEST_SUITE_P(Files, DamagedData, testing::ValuesIn(DAMAGES),
                         [](const auto& info) { return info.param.name; });

TEST_F(Misfortune, ThePlayerIsAskedBeforeTheLastGoodSaveTakesThePlaceOfALaterVersions) {
  stage.Quit();
  const std::string later = R"({"progression":{"$type":"Later"}})";
  Server().Store().UpdateUserData(account, {{"user", later}});
  ExpectError("Failed to deserialize UserModel");
  ExpectError("it is kept as userUnreadable");
  // In the first round the game is killed while the question is open, which must count as no
  // answer: the save stays and the next launch asks again. In the second round the player accepts.
  for (const bool isAccepted : {false, true}) {
    stage.Launch();
    EXPECT_THAT(WaitForAlert().messageText->GetText(), testing::HasSubstr("can’t read"));
    // Time for a save in the background to show itself, were one not held back by the question.
    stage.Wait(5);
    EXPECT_EQ(Stored("user", account), later);
    isAccepted ? AcceptAlert() : Kill();
  }
  Settle();
  EXPECT_EQ(StoredCounter("Stars"), 3);
  EXPECT_EQ(Stored("userUnreadable"), later);
}

TEST_F(Misfortune, ALaterVersionThatPlaysMeanwhileIsAskedAboutToo) {
  const std::string later = R"({"progression":{"$type":"Later"}})";
  ExpectError("Failed to deserialize UserModel");
  ExpectError("it is kept as userUnreadable");
  // The game is already running with a good save, so it meets the unreadable one only when it
  // wants to write its own.
  Server().Store().UpdateUserData(account, {{"user", later}});
  User().SetCounter("Stars", 4);
  Touch();
  Session().SaveUserImmediately();
  WaitForAlert();
  stage.Wait(1);
  EXPECT_EQ(Stored("user", account), later);
  AcceptAlert();
  Settle();
  EXPECT_EQ(StoredCounter("Stars"), 4);
}

TEST_F(Misfortune, SettingsThatFellBackUndoNoPlay) {
  // So does a restored backup, and a full disk leaves them at its moment.
  const std::string key = "RescueCopy_" + account;
  User().SetCounter("Stars", 4);
  Touch();
  Session().SaveUserImmediately();
  // Taken before Settle, while the write is unanswered, so this copy still claims to be ahead of
  // the backend.
  const std::string earlier = LocalPrefsHelper::GetString(key);
  EXPECT_THAT(earlier, testing::HasSubstr("Ahead"));
  Settle();
  Touch();
  User().SetCounter("Stars", 60);
  Save();
  stage.Quit();
  // The device again holds the copy with 4 stars and its claim to be ahead, though the backend has
  // 60 by now. Believing the claim would cost 56 stars.
  LocalPrefsHelper::SetString(key, earlier, /*saveImmediately=*/true);
  Start();
  EXPECT_EQ(StoredCounter("Stars"), 60);
}

TEST_F(Misfortune, AGuestWhoseAccountIsGoneKeepsTheirGameBesideANewGift) {
  stage.Quit();
  Server().UseFile(Files::DataFolder() + "/another.db");
  // The same guest id leads to a new account, made before the game starts, so the login finds it
  // instead of creating one.
  const std::string next = Server().Store().AddPlayer(Credential::Guest(SessionManager::GetGuid(false)));
  // The account holds a gift but no save. It must not pass for a game in progress, or the device
  // would drop its 3 stars.
  Server().Store().UpdateUserData(next, {{"adminInbox", R"({"inboxItems":[]})"}});
  Start();
  EXPECT_EQ(Client().playFabId, next);
  EXPECT_EQ(StoredCounter("Stars"), 3);
}

TEST_F(Misfortune, WithoutAGoodCopyThePlayerIsToldBeforeAnythingIsWritten) {
  stage.Quit();
  // Without this copy there is nothing to put in place of the broken save, so accepting leads to a
  // new game.
  LocalSettings::Delete("RescueCopy_" + account);
  Server().Store().UpdateUserData(account, {{"user", "{oops"}});
  ExpectError("Failed to deserialize UserModel");
  ExpectError("it is kept as userUnreadable");
  stage.Launch();
  EXPECT_THAT(WaitForAlert().messageText->GetText(), testing::HasSubstr("can’t read"));
  stage.Wait(5);
  EXPECT_EQ(Stored("user"), "{oops");

  AcceptAlert();
  Settle();
  EXPECT_EQ(Session().loadContext, LoadContext::NewUser);
  EXPECT_EQ(Stored("userUnreadable"), "{oops");
}

TEST_F(Misfortune, AnIdleDeviceLeavesTheSaveOfAnActiveOneAlone) {
  for (const int stars : {50, 51}) {  // the second time it has loaded the other's save, who plays on
    SaveOnAnotherDevice(stars);
    const int before = Writes();
    stage.Wait(Session().GetAutoSavePeriod() + 1);
    // The idle device did write something; otherwise its leaving the other's save alone would
    // prove nothing.
    EXPECT_GT(Writes(), before);
    stage.Quit().Start();
    EXPECT_EQ(User().GetCounter("Stars"), stars);
  }
}

TEST_F(Misfortune, WhoPlaysOnWithAnOldSaveGetsTheLaterOneAndLosesNothing) {
  // The running game still has 3 stars and does not know of the 50. Its next save, with 4, finds
  // the later one and gives way to it.
  SaveOnAnotherDevice(50);
  Touch();
  User().SetCounter("Stars", 4);
  stage.Wait(Session().GetQueueSavePeriod() + 1);
  Settle();
  EXPECT_EQ(User().GetCounter("Stars"), 50);
  EXPECT_EQ(StoredCounter("Stars"), 50);
  EXPECT_THAT(GetOvertakenSave(), testing::HasSubstr(R"("Stars":4)"));
}

TEST_F(Misfortune, NothingButAnotherPlayerInterruptsWhoPlays) {
  // Kept for the comparison at the end: had an event made the game load a save anew, the user
  // would be another.
  const auto save = User().GetUser();
  const std::function<void()> events[] = {
      [&] {
        Server().Store().UpdateUserData(account, {{"adminInbox", R"({"inboxItems":[]})"}});
      },
      [&] { SaveOnAnotherDevice(3, Player::Idle); },
      [] { Server().On<UpdateUserDataRequest>().DropAnswer().Times(1); },
  };
  // Each event is followed by one more star, 4, 5 and 6, and each must reach the backend as if
  // nothing had happened.
  int stars = 3;
  for (const auto& happen : events) {
    happen();
    User().SetCounter("Stars", ++stars);
    Save();
    EXPECT_EQ(StoredCounter("Stars"), stars);
  }
  EXPECT_EQ(User().GetUser(), save);
}

TEST_F(Misfortune, WhatChangesWhileNobodyPlaysIsNoProgress) {
  // Tells whether the change altered the tag of the last play in the stored save. The counter goes
  // up first so that there is something new to write.
  const auto countsAsPlay = [&](const std::function<void()>& change) {
    const auto lastPlay = [] { return UserModel::Deserialize(Stored("user"))->tags[RescueCopy::LAST_PLAY]; };
    const std::string before = lastPlay();
    User().IncrementCounter("Changes");
    change();
    Settle();
    return lastPlay() != before;
  };
  // This case has to come before Touch, which would make the save count as play.
  EXPECT_FALSE(countsAsPlay([] { Session().SaveUserImmediately(); }));
  EXPECT_TRUE(countsAsPlay([] { Session().SaveUserImmediately([] {}); }));  // as for a purchase
  Touch();
  EXPECT_TRUE(countsAsPlay([] { Session().SaveUserImmediately(); }));
}

TEST_F(Misfortune, ACopyFromAFastClockLosesToALaterSave) {
  Touch();
  // The write never gets through, so the 4 stars exist on the device alone, in a copy made ten
  // days ahead.
  Server().On<UpdateUserDataRequest>().Stall();
  User().SetCounter("Stars", 4);
  const DateTime now = Clock::UtcNow();
  Clock::SetUtcNow(now.AddDays(10));
  Session().SaveUserImmediately();
  Kill();
  Clock::SetUtcNow(now);
  // This save is dated a minute from now, long before the copy's date. It must win all the same,
  // and the 4 stars are set aside rather than lost.
  SaveOnAnotherDevice(50);
  Start();
  EXPECT_EQ(User().GetCounter("Stars"), 50);
  EXPECT_THAT(GetOvertakenSave(), testing::HasSubstr(R"("Stars":4)"));
}

TEST_F(Misfortune, NeitherALostAnswerNorAnIdleDeviceOvertakesACopy) {
  // The writes arrive but their answers do not. After the restart the game must recognise the
  // stored save as its own and not as one from another device.
  Server().On<UpdateUserDataRequest>().DropAnswer();
  User().SetCounter("Stars", 4);
  Session().SaveUserImmediately();
  stage.Wait(0.1f);
  User().SetCounter("Stars", 5);
  Session().SaveUserImmediately();
  Kill();
  Start();
  EXPECT_EQ(User().GetCounter("Stars"), 5);

  Server().On<UpdateUserDataRequest>().Stall();
  User().SetCounter("Stars", 6);
  Session().SaveUserImmediately();
  Kill();
  // Later by date but with the tag unchanged, so nobody has played there, and the 6 stars that
  // never left this device must prevail.
  SaveOnAnotherDevice(5, Player::Idle);
  Start();
  EXPECT_EQ(User().GetCounter("Stars"), 6);
}

TEST_F(Misfortune, ChangesThatNeverComeToRestStillReachTheDevice) {
  const int before = Writes();
  for (int stars = 4; stars <= 12; ++stars) {
    User().SetCounter("Stars", stars);
    // The changes follow each other too quickly for the queued save, so the backend gets nothing
    // in about 13 seconds. The device's own copy may miss the last change at most, hence 11 or 12
    // after the kill.
    stage.Wait(1.5f);
  }
  EXPECT_EQ(Writes(), before);
  Kill();
  Start();
  EXPECT_GE(User().GetCounter("Stars"), 11);
}

TEST_F(Misfortune, SigningInOnAFullDiskKeepsTheGuestsLogin) {
  ExpectError("Cannot write");
  {
    // The disk is full just for the sign-in. Afterwards writing works again, and the restart must
    // lead to the same account whether or not the sign-in was recorded.
    const FullDisk full;
    Accounts().SignIn("Ann");
  }
  Settle();
  Kill();
  Start();
  EXPECT_EQ(Client().playFabId, account);
}

TEST_F(Misfortune, AFullDiskIsCalledByItsName) {
  ExpectError("The disk takes no more");
  ExpectError("The settings cannot be written");
  AllowError("Cannot write");
  std::string message;
  {
    const FullDisk full;
    User().SetCounter("Stars", 4);
    // The alert is awaited while the disk is still full, since it is the failing write that raises
    // it. The text is copied to be checked after the block.
    message = WaitForAlert().messageText->GetText();
  }
  EXPECT_THAT(message, testing::HasSubstr("storage is full"));
  AcceptAlert();
  Settle();
  EXPECT_EQ(StoredCounter("Stars"), 4);
}

TEST_F(Misfortune, ALanguageChosenWhileTheBackendStallsTakesEffect) {
  Server().On<UpdateUserDataRequest>().Stall();
  LocalPrefsHelper::SetString(Localization::LANGUAGE_SETTING, "German", /*saveImmediately=*/true);
  Session().SaveAndRestartHard();
  WaitForAlert();
  // The backend recovers before the alert is accepted, so the next attempt to save can succeed and
  // the restart goes ahead.
  Server().Recover();
  AcceptAlert();
  Settle();
  EXPECT_EQ(Localization::language(), "German");
}

TEST(AdminInboxMerge, KeepsTheClaimsOfTheOneAndTheGiftsOfTheOther) {
  const Value merged = ReadJsonValue(MergeAdminInbox(
      R"({"inboxItems":[{"awardTimestamp":1},{"awardTimestamp":1},{"awardTimestamp":3,"claimTimestamp":8},{"awardTimestamp":4}]})",
      R"({"inboxItems":[{"awardTimestamp":1},{"awardTimestamp":1,"claimTimestamp":9},{"awardTimestamp":2},{"awardTimestamp":3}]})"));
  std::vector<int> claims;
  for (const Value& gift : *merged["inboxItems"].List()) claims.push_back(gift["claimTimestamp"].ToInt());
  // The first list decides which gifts there are, so gift 2 is left out. Of the two with time 1
  // just one takes over the claim 9, gift 3 keeps its own 8, and a gift without a claim reads as
  // 0.
  EXPECT_THAT(claims, testing::ElementsAre(0, 9, 8, 0));
}

TEST(AdminInboxMerge, AddsWhatNobodyHasOpenedToGiftsThatWaitAgain) {
  const char *opened = R"({"inboxItems":[{"awardTimestamp":1,"claimTimestamp":9}]})",
             *unopened = R"({"inboxItems":[{"awardTimestamp":1}]})",
             *another = R"({"inboxItems":[{"awardTimestamp":2}]})";
  const std::string both = R"({"inboxItems":[{"awardTimestamp":1},{"awardTimestamp":2}]})";
  EXPECT_EQ(AddGifts(opened, ""), unopened);
  // Gift 1 loses its claim and waits again, and gift 2 joins it. Adding gift 2 once more changes
  // nothing, so the step can be repeated after an interruption.
  EXPECT_EQ(AddGifts(opened, another), both);
  EXPECT_EQ(AddGifts(both, another), both) << "a move that is made again";
  EXPECT_EQ(AddGifts(opened, unopened), unopened);
  // The order of the arguments matters: a claim in the second list stays, one in the first is
  // taken back.
  EXPECT_EQ(AddGifts(unopened, opened), opened) << "whose game goes on";
}

TEST(AdminInboxMerge, LeavesGiftsAsTheyAreWhateverTheirClass) {
  // The comparison is of the whole text, so a type or reward that this game does not know has to
  // pass through unchanged, with the claim as the sole addition.
  EXPECT_EQ(
      MergeAdminInbox(
          R"({"inboxItems":[{"$type":"InboxItemModel, Ringspell","awardTimestamp":1},{"awardTimestamp":2,"reward":{"$type":"NextYearsReward","count":3}}]})",
          R"({"inboxItems":[{"awardTimestamp":1,"claimTimestamp":9}]})"),
      R"({"inboxItems":[{"$type":"InboxItemModel, Ringspell","awardTimestamp":1,"claimTimestamp":9},{"awardTimestamp":2,"reward":{"$type":"NextYearsReward","count":3}}]})");
}

}  // namespace
