/*
 * Checks when a session writes the user's progress and what remains of it when a write is delayed,
 * refused or cut off. The first test gives the schedule explicit times and needs no session. The
 * others change a counter in a running session, let stage time pass, and compare the write count,
 * the stored value or what a new start finds.
 */
#include "engine/core/Clock.h"
#include "save/SessionFixture.h"
#include "save/user/UserModel.h"

namespace {

TEST(SaveSchedule, SaysWhenAWriteIsDue) {
  constexpr float QUEUE = 2, AUTO = 60;
  // The later of request and last write counts: a request at 20 is due after 22, but after 23 if a
  // write came at 21. Automatic saves count 60 from the later of both save times, 30 + 60 = 90,
  // and wait while a request is queued.
  const struct {
    const char* name;
    SaveSchedule schedule;  // last save, last automatic save, queued
    float queuePeriod;
    double lastQuietMoment;
  } cases[] = {
      {"after the last request", {10, 0, 20}, QUEUE, 22},
      {"after the last write", {21, 0, 20}, QUEUE, 23},
      {"a queued one holds the automatic one back", {10, 0, 100}, QUEUE, 102},
      {"automatic, after any write", {30, 10, 0}, QUEUE, 90},
      {"automatic, after the last of its kind", {10, 30, 0}, 0, 90},
  };
  for (auto [name, schedule, queuePeriod, moment] : cases) {
    EXPECT_FALSE(schedule.TakeDueSave(moment, queuePeriod, AUTO)) << name;
    EXPECT_TRUE(schedule.TakeDueSave(moment + 0.01, queuePeriod, AUTO)) << name;
    schedule.lastSaveTime = moment + 0.01;
    // Ten seconds exceed the queue period of 2, so a request that was not consumed by the true
    // answer would be due again here.
    EXPECT_FALSE(schedule.TakeDueSave(moment + 10, queuePeriod, AUTO)) << name;
  }
  // A period of 0 switches its kind off. The request left standing still holds back the automatic
  // save, due at 70 otherwise.
  EXPECT_FALSE((SaveSchedule{10, 0, 20}.TakeDueSave(1000, 0, AUTO)));
  EXPECT_FALSE((SaveSchedule{10, 0, 0}.TakeDueSave(1000, QUEUE, 0)));
}

class Saving : public SessionFixture {
 protected:
  void SetUp() override {
    Start();
    stage.Wait(Session().GetQueueSavePeriod() + 1);
  }
};

TEST_F(Saving, ABurstOfChangesIsOneWrite) {
  const int before = Writes();
  for (int i = 0; i < 10; ++i) {
    User().IncrementCounter("Stars");
    // Half a period between changes: each one renews the request before it falls due, so ten
    // changes cause no write yet.
    stage.Wait(Session().GetQueueSavePeriod() / 2);
  }
  EXPECT_EQ(Writes(), before);
  stage.Wait(Session().GetTimeRemainingUntilQueueSave() + 0.2f);
  EXPECT_EQ(Writes(), before + 1);
  EXPECT_EQ(StoredCounter("Stars"), 10);
  EXPECT_EQ(UserModel::Deserialize(Stored("user"))->timers.at("SavedAt"), Session().savedAt);
  EXPECT_FALSE(HasLogged("RescueCopy"));
}

TEST_F(Saving, TheAutomaticSaveRunsWhileGameTimeStandsStill) {
  // With false no save is requested, which leaves only the automatic one to store the 3.
  User().SetCounter("Stars", 3, false);
  Clock::SetTimeScale(0);
  stage.Wait(Session().GetTimeRemainingUntilAutoSave() + 0.2f);
  Clock::SetTimeScale(1);
  EXPECT_EQ(StoredCounter("Stars"), 3);
}

TEST_F(Saving, ASaveDuringAWriteIsQueuedAndLosesItsCallback) {
  std::vector<int> confirmed;
  Session().SaveUserImmediately([&] { confirmed.push_back(1); });
  User().SetCounter("Stars", 3, false);
  Session().SaveUserImmediately([&] { confirmed.push_back(2); });
  stage.Wait(Session().GetQueueSavePeriod() + 0.2f);
  EXPECT_THAT(confirmed, testing::ElementsAre(1));
  EXPECT_EQ(StoredCounter("Stars"), 3);
}

TEST_F(Saving, TheEndOfAWriteLeavesWhatCameLaterOnTheDevice) {
  Session().SaveUserImmediately();
  User().SetCounter("Stars", 3);
  // The write begun above does not contain the 3, so its end must not discard the newer copy.
  Save();
  Kill();
  Start();
  EXPECT_EQ(User().GetCounter("Stars"), 3);
}

TEST_F(Saving, ASaveDuringARestartIsDropped) {
  Session().RestartSession(false, false);
  const int before = Writes();
  Session().SaveUserImmediately([] { FAIL(); }, true);
  EXPECT_TRUE(HasLogged("warning: SessionManager has not been initialized yet."));
  EXPECT_EQ(Writes(), before);
}

TEST_F(Saving, ACallbackThatThrowsBlocksNoFurtherSave) {
  ExpectError("broken");
  Session().SaveUserImmediately([] { throw std::runtime_error("broken"); });
  Settle();
}

TEST_F(Saving, EveryWriteOfALongSessionIsAMilestone) {
  stage.Quit().Amend("data/config/environment.json",
                     R"({ "harbinda": { "adjust": { "cpe": { "SESSION_20_MINUTES": "long" } } } })");
  Start();
  EXPECT_TRUE(Accounts().Events("adjust.long").empty());
  // 1200 seconds reach the 20-minute milestone; both saves after it report it, hence two events.
  Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::Seconds(20 * 60));
  Save();
  Save();
  EXPECT_EQ(Accounts().Events("adjust.long").size(), 2);
}

TEST_F(Saving, QuittingDuringAWriteWritesAgain) {
  const std::string account = Client().playFabId;
  // The delay keeps the first write under way while the counter changes, so quitting has to write
  // once more.
  Server().On<UpdateUserDataRequest>().Delay(1);
  Session().SaveUserImmediately();
  User().SetCounter("Stars", 3, false);
  stage.Quit();
  EXPECT_EQ(StoredCounter("Stars", account), 3);
}

TEST_F(Saving, PausingKeepsProgressWhileARetryWaitsForEver) {
  // With game time stopped the retry never comes due, and pausing alone has to keep the 3.
  Clock::SetTimeScale(0);
  Server().On<UpdateUserDataRequest>().Refuse(Code::ConnectionError);
  Session().SaveUserImmediately();
  User().SetCounter("Stars", 3, false);
  stage.Pause();
  Kill();
  Clock::SetTimeScale(1);
  Start();
  EXPECT_EQ(User().GetCounter("Stars"), 3);
}

}  // namespace
