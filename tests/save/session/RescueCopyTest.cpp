// Several devices play one account, and lose answers and processes on the way.

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <functional>
#include <random>
#include <utility>
#include <vector>

#include "economy/Entries.h"
#include "economy/statistics/StatisticModel.h"
#include "economy/statistics/StatisticName.h"
#include "engine/system/Files.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "save/session/RescueCopy.h"
#include "save/session/SessionManager.h"
#include "save/user/UserModel.h"
#include "stage/Expect.h"
#include "stage/TempFolder.h"

using testing::ElementsAre;

namespace {

constexpr const char* USER = SessionManager::USER_KEY;

// Gives 0 for a save that can't be read or that has no word statistic, such as the one a lost
// account begins with. The key itself must be there, since at() throws without it.
int CountWords(const UserData& data) {
  const auto user = UserModel::Deserialize(data.at(USER));
  const auto words = user ? Entries::Find(user->statistics, StatisticName::SPELL_WORD_COUNT) : nullptr;
  return words ? words->game : 0;
}

// Plays the backend for both devices: one save, and a version that goes up by one with each write.
// Losing the account assigns a fresh object, so the version is back at 1 and only the number of
// losses is carried on, one higher. Devices compare that number to notice that their login belongs
// to an account that is gone.
struct Account {
  UserData data{{USER, R"({"tags":{"LastPlay":"earlier:1"}})"}};
  uint32_t version = 1;
  int losses = 0;

  RescueCopy::Stored Read() const { return {data, version}; }
  /// Whoever writes must have all that was played before; after a loss, when each device has gone its own
  /// way, at least as much.
  void Write(const UserData& written) {
    EXPECT_GE(CountWords(written), CountWords(data));
    const auto before = UserModel::Deserialize(data.at(USER)),
               after = UserModel::Deserialize(written.at(USER));
    // After a loss the devices go on from different saves, so single plays may be missing from
    // what is written. From then on only the word count above is compared.
    if (losses == 0)
      for (const auto& [play, count] : before->counters) EXPECT_TRUE(after->counters.contains(play)) << play;
    data = written;
    ++version;
  }
  /// The next login makes a new one.
  void Lose() { *this = {.data = {{USER, R"({"counters":{"CreatedAt":5}})"}}, .losses = losses + 1}; }
};

// One installation of the game. The user in memory goes when it dies, while the rescue copy lies
// in the data folder under a name and is found again by the next start. What it remembers of its
// plays and its clock outlives both, as the test's own record.
class Device {
 public:
  Device(std::string name, Account& account, std::mt19937& dice)
      : m_name(std::move(name)), m_account(account), m_dice(dice) {}

  Account& GetAccount() const { return m_account; }
  void Idle() { m_user ? Write(PassTime()) : Start(); }
  // One random step in a device's life. Of six results, 0 is a death, 1 and 2 are plays kept only
  // on the device, 3 saves nothing but a new time, and 4 plays and saves at once.
  void Act() {
    if (!m_user) return Start();
    switch (Roll(6)) {
      case 0:
        return Die();
      case 1:
      case 2:
        Play();
        return void(m_copy->Keep(*m_user, RescueCopy::Change::Played));
      case 3:
        return Write(PassTime());
      case 4:
        Play();
        return Write(m_copy->Keep(*m_user, RescueCopy::Change::Played));
      default: {
        // Taken before the play, so what is written lacks it. The later confirmation must then not
        // count the newer copy on the device as delivered.
        const UserData data = PassTime();
        Play();
        m_copy->Keep(*m_user, RescueCopy::Change::Played);
        return Write(data);
      }
    }
  }

  int CountKeptWords() const { return CountWords(RescueCopy::DataOf(m_name)); }
  // Starting can end in another death, when the rescued save is written and the dice kill the
  // process, so it is repeated until a user is there.
  void StartAnew() {
    Die();
    while (!m_user) Start();
  }
  void ExpectAllPlays() {
    while (!m_user) Start();
    for (const std::string& play : m_plays) EXPECT_TRUE(m_user->counters.contains(play)) << play;
  }

 private:
  int Roll(int sides) { return int(m_dice() % sides); }
  // Leaves two traces: a counter with a name of its own, such as "phone7", and one to five words
  // more. The counter shows whether this very play survived, the words how much did. No name comes
  // twice, because the time only goes up and a death doesn't set it back.
  void Play() {
    m_user->counters[m_plays.emplace_back(m_name + std::to_string(++m_time))] = 1;
    auto& words = m_user->statistics[StatisticName::SPELL_WORD_COUNT];
    if (!words) words = std::make_shared<StatisticModel>();
    words->game += 1 + Roll(5);
  }
  // Changes nothing but the time, and tells the copy so. The time is the device's own count, so
  // those of phone and tablet say nothing about which was later.
  UserData PassTime() {
    m_user->timers["SavedAt"] = ++m_time;
    return m_copy->Keep(*m_user, RescueCopy::Change::OfTime);
  }
  void Die() {
    m_user = nullptr;
    m_copy.reset();
  }

  // The copy is opened under the device's name with the number of losses, "phone0" and then
  // "phone1" after a loss, so each account has its own. Follow gets the bare name, under which the
  // kept words are looked up too, and comes before Recover.
  void Start() {
    const RescueCopy::Stored stored = m_account.Read();
    m_losses = m_account.losses;
    m_copy.emplace(m_name + std::to_string(m_losses));
    m_copy->Follow(m_name, stored);
    // Must be set before a rescued save is written, since Write takes a different version as a
    // sign that somebody else has been there.
    m_version = stored.version;
    m_user = stored.user;
    const auto rescued = m_copy->Recover(stored);
    if (!rescued) return;
    m_user = UserModel::Deserialize(rescued->at(USER));
    Write(*rescued);
  }

  // Tries until the account has the data and the device knows it. It can also end in a death or in
  // a new start, so callers can't count on the same user, or any user, afterwards.
  void Write(const UserData& data) {
    while (true) {
      if (m_losses != m_account.losses) return Die();  // its login is no longer good
      // Takes over the account's version and compares the old one in the same step. With 4 here
      // and 5 there, the copy is asked once whether the stored save has overtaken it, and the next
      // round finds 5 on both sides. A write of its own whose answer was lost raises the version
      // as well, so the copy has to tell that from another device's.
      if (std::exchange(m_version, m_account.version) != m_account.version &&
          m_copy->IsOvertakenBy(m_account.Read()))
        return Start();
      m_account.Write(data);
      // The account has the data by now. Of five results, 0 is a death before the confirmation, 1
      // a lost answer, and 2 to 4 let it through.
      const int luck = Roll(5);
      if (luck == 0) return Die();
      if (luck > 1) break;  // else the answer is lost, and it is tried again
    }
    m_version = m_account.version;
    m_copy->Confirm(data, m_version);
  }

  std::string m_name;
  Account& m_account;
  std::mt19937& m_dice;
  std::optional<RescueCopy> m_copy;
  std::shared_ptr<UserModel> m_user;
  uint32_t m_version = 0;
  int m_losses = 0;
  std::vector<std::string> m_plays;
  int m_time = 0;
};

// Plays 25 games, each with a new folder, account and pair of devices, and stops after the first
// that fails. Both devices and the test draw from one generator, so the seed in the trace is
// enough to play the same game again.
void PlayAtRandom(const std::function<void(Device& phone, Device& tablet, std::mt19937& dice)>& play) {
  for (int seed = 0; seed < 25 && !testing::Test::HasFailure(); ++seed) {
    SCOPED_TRACE(seed);
    const TempFolder folder;
    Files::SetDataFolder(folder.path);
    std::mt19937 dice(seed);
    Account account;
    Device phone("phone", account, dice), tablet("tablet", account, dice);
    play(phone, tablet, dice);
  }
}

// The test body expects nothing itself: the checks are in Account::Write, which runs at each save.
TEST(RescueCopy, NoDeviceUndoesWhatAnotherHasSaved) {
  PlayAtRandom([](Device& phone, Device& tablet, std::mt19937& dice) {
    for (int step = 0; step < 60; ++step) (dice() % 2 ? phone : tablet).Act();
  });
}

TEST(RescueCopy, OfAGameBegunAnewGivesWayToTheSaveThatAnUpdateCanReadAgain) {
  ExpectError("Failed to deserialize UserModel");
  const TempFolder folder;
  Files::SetDataFolder(folder.path);
  RescueCopy copy("phone");
  EXPECT_FALSE(copy.Recover({{{USER, "of a later version"}}, 9}));
  UserModel anew;
  copy.Keep(anew, RescueCopy::Change::Played);

  // The version is 9 as before, so only the text tells that the save can be read now. The copy
  // kept in between belongs to a game begun from nothing and must not replace it, although it was
  // kept as played.
  const RescueCopy::Stored readAgain({{USER, R"({"tags":{"LastPlay":"tablet:50"}})"}}, 9);
  EXPECT_FALSE(RescueCopy("phone").Recover(readAgain));
}

// The doubled braces are single ones in the result, since the text goes through fmt::format.
UserData MakeGame(int words, int cents = 0) {
  return {
      {USER, fmt::format(
                 R"({{"counters":{{"RealMoneySpent":{}}},"statistics":{{"SpellWordCount":{{"game":{}}}}}}})",
                 cents, words)}};
}

/// By their words, the latest first.
std::vector<int> ListKeptSaves() {
  std::vector<int> words;
  for (int place = 1; place <= RescueCopy::MOST_OVERTAKEN; ++place) {
    const std::string save =
        LocalPrefsHelper::GetString("RescueCopy_phone_Overtaken" + std::to_string(place));
    if (!save.empty()) words.push_back(CountWords({{USER, save}}));
  }
  return words;
}

TEST(RescueCopy, IsWrittenToABackendThatFellBackUnlessAnotherDeviceHasGotFurtherSince) {
  const TempFolder folder;
  Files::SetDataFolder(folder.path);
  RescueCopy("phone").Recover({MakeGame(90), 60});
  // Version 50 after 60 means that the backend fell back. With 90 words against 80 the copy is to
  // be written, and the 80 are set aside for the 99 cents in them. Below, 120 words beat the 90,
  // which are then set aside in their turn.
  EXPECT_TRUE(RescueCopy("phone").Recover({MakeGame(80, 99), 50}));
  EXPECT_THAT(ListKeptSaves(), ElementsAre(80)) << "with what was paid there";
  EXPECT_FALSE(RescueCopy("phone").Recover({MakeGame(120), 50}));
  EXPECT_THAT(ListKeptSaves(), ElementsAre(90, 80)) << "nobody else has it any more";
}

/// To the phone it looks as if somebody had wanted it so.
TEST(RescueCopy, IsKeptWhereItGivesWayToABackendThatFellBackUnseen) {
  const TempFolder folder;
  Files::SetDataFolder(folder.path);
  RescueCopy("phone").Recover({MakeGame(900), 60});
  // Version 61 follows 60 as any later save would, so the copy of 900 words gives way, and has to
  // be set aside.
  EXPECT_FALSE(RescueCopy("phone").Recover({MakeGame(90), 61}));
  // Each night the backend goes forward and falls back a little: 100 words at version 100, then 95
  // at version 90. The copy wins each time, and as there are as many nights as places, the 900
  // would be pushed out if these small losses were set aside too.
  for (int night = 1; night <= RescueCopy::MOST_OVERTAKEN; ++night) {
    const uint32_t version = 100 * night;
    EXPECT_FALSE(RescueCopy("phone").Recover({MakeGame(90 + 10 * night), version}));
    EXPECT_TRUE(RescueCopy("phone").Recover({MakeGame(85 + 10 * night), version - 10}));
  }
  EXPECT_THAT(ListKeptSaves(), ElementsAre(900));
}

TEST(RescueCopy, OfEachEveningWithoutANetworkIsKeptWhenATabletHasPlayedOn) {
  const TempFolder folder;
  Files::SetDataFolder(folder.path);
  uint32_t version = 1;
  RescueCopy("phone").Recover({MakeGame(100), version});
  // The counts go down from evening to evening, so the order expected below can only come from the
  // time of keeping, not from the size.
  for (const int words : {190, 180, 170}) {
    const auto user = UserModel::Deserialize(MakeGame(words).at(USER));
    RescueCopy("phone").Keep(*user, RescueCopy::Change::Played);
    EXPECT_FALSE(RescueCopy("phone").Recover({MakeGame(110), ++version}));
  }
  EXPECT_THAT(ListKeptSaves(), ElementsAre(170, 180, 190));
}

// The tablet writes new times but never plays, so there is no rival progress for which a play of
// the phone could be given up.
TEST(RescueCopy, BesideAnIdleDeviceNothingIsLostAtAll) {
  PlayAtRandom([](Device& phone, Device& tablet, std::mt19937& dice) {
    for (int step = 0; step < 60; ++step) dice() % 2 ? phone.Act() : tablet.Idle();
    phone.ExpectAllPlays();
  });
}

TEST(RescueCopy, OfTheDeviceThatHasMostIsWhatALossOfTheAccountLeaves) {
  PlayAtRandom([](Device& phone, Device& tablet, std::mt19937& dice) {
    Account& account = phone.GetAccount();
    for (int loss = 0; loss < 3; ++loss) {
      for (int step = 0; step < 20; ++step) (dice() % 2 ? phone : tablet).Act();
      account.Lose();
      // Read from the folder before either device goes on, since later steps may change what is
      // kept. The larger count is enough, as the two games aren't added up.
      const int most = std::max(phone.CountKeptWords(), tablet.CountKeptWords());
      for (int step = dice() % 8; step > 0; --step) (dice() % 2 ? phone : tablet).Act();
      for (Device* device : {&phone, &tablet}) device->StartAnew();
      EXPECT_GE(CountWords(account.data), most);
    }
  });
}

}  // namespace
