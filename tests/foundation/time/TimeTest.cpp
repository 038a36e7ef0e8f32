/*
 * Tests server time, studio time, conversions and the game's time scale. The ServerTime tests
 * share a stage, a fresh user and the TimeManager singleton: they hand it a server time, may move
 * the device clock or provide a studio offset first, and then read the result back through
 * TimeManager or TimeHelper. The two TimeScaleManager tests register scales by id and look at what
 * Clock applies. TimeUtil is tested without the fixture.
 */
#include "engine/core/Clock.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "foundation/time/TimeScaleManager.h"
#include "foundation/time/TimeUtil.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

namespace {

// Unix seconds of a date in UTC, so that cases can be written as dates.
int64_t Utc(const char* text) {
  return DateTime::Parse(text).value().ToUnixTime();
}

// Members are built in the order of their declaration: the stage stands before the TimeManager is
// fetched, and both are there when the constructor sets the user.
struct ServerTime : testing::Test {
  Stage stage;
  TimeManager& time = TimeManager::instance();

  // Time travel and the day of creation are kept with the user, so there has to be one.
  ServerTime() { UserManager::instance().SetUser(std::make_shared<UserModel>()); }
  void SetDeviceTime(int64_t seconds) { Clock::SetUtcNow(DateTime::FromUnixTime(seconds)); }
  void UseStudioOffset(const std::string& offset) {
    // The raw string ends with the quote that opens the value, and the last piece closes it.
    stage.Provide("data/config/TimeConfig.json", R"({ "studioTimeOffset": ")" + offset + "\" }");
  }
};

}  // namespace

TEST_F(ServerTime, IsZeroWithAnErrorUntilItIsSet) {
  ExpectError("Server time has not been set yet.");
  EXPECT_FALSE(time.HasServerTime());
  EXPECT_EQ(time.GetServerTime(), 0);
  EXPECT_EQ(TimeHelper::GetStudioTime(), 0);
  // Two readings make two errors. HasServerTime asks without one.
  EXPECT_EQ(CountLogged("Server time has not been set yet."), 2);
}

TEST_F(ServerTime, RunsOnTheDeviceClockHoweverWrongThatIs) {
  SetDeviceTime(500);
  // Ties 1000 to the device's 500. When the device shows 800, 300 seconds have passed, which makes
  // 1300.
  time.SetServerTime(1000);
  EXPECT_TRUE(HasLogged("serverTime.set 1000"));
  SetDeviceTime(800);
  EXPECT_EQ(time.GetServerTime(), 1300);
  // 1300 - 1400: an event still to come gives a negative number and not 0.
  EXPECT_EQ(TimeHelper::GetTimeElapsedSinceEvent(1400), -100);
  EXPECT_EQ(TimeHelper::GetTimeRemainingUntilEvent(1400), 100);

  time.SetServerTime(Utc("2040-01-01"));
  EXPECT_EQ(TimeHelper::GetServerDateTime(), DateTime(2040, 1, 1));
}

TEST_F(ServerTime, TravelsByAnOffsetInTheSave) {
  int travels = 0;
  TimeManager::timeTravelEvent.Add(time, [&] { ++travels; });
  time.SetServerTime(1000);

  // Travels add up: 60 + 40 puts the time 100 seconds ahead of the 1000 that was set.
  time.TimeTravel(60);
  time.TimeTravel(40);
  EXPECT_EQ(time.GetServerTime(false), 1100);
  // With true the travel is left out.
  EXPECT_EQ(time.GetServerTime(true), 1000);
  EXPECT_EQ(UserManager::instance().GetTimer("TimeTravel"), 100);

  // Replaces the 100 instead of adding to it, hence 1000 - 5, and raises no event: the count stays
  // at 2.
  time.SetTimeTravelDuration(-5);
  EXPECT_EQ(time.GetServerTime(), 995);
  EXPECT_EQ(travels, 2);
}

TEST_F(ServerTime, CountsWholeDaysSinceTheSaveWasMade) {
  time.SetGlobalCreatedAtTime(1000);
  EXPECT_EQ(UserManager::instance().GetCounter("CreatedAt"), 1000);
  // One second short of a whole day still counts as none.
  time.SetServerTime(1000 + 86'399);
  EXPECT_EQ(time.GetDaysPlayed(), 0);
  time.SetServerTime(1000 + 86'400);
  EXPECT_EQ(time.GetDaysPlayed(), 1);
}

TEST_F(ServerTime, CountsMillisecondsFromTheFirstInitialize) {
  time.Initialize();
  stage.Wait(2);
  // Must not start the count again, or the two seconds waited would be lost.
  time.Initialize();
  EXPECT_NEAR(TimeHelper::GetTimeSinceGameStart(), 2000, 20);
  EXPECT_EQ(time.frameCount, Clock::Frame());
}

TEST_F(ServerTime, ShiftsToTheStudioButLeavesNoTimestampAlone) {
  UseStudioOffset("-05:00:00");
  time.SetServerTime(Utc("2026-03-02 03:00:00"));
  // 03:00 on Monday less five hours is 22:00 on Sunday, so the day of the week changes too.
  EXPECT_EQ(TimeHelper::GetStudioDateTime(), DateTime(2026, 3, 1, 22));
  EXPECT_EQ(TimeHelper::GetStudioDayOfWeek(), DayOfWeek::Sunday);
  EXPECT_EQ(TimeHelper::ToServerTimestamp(TimeHelper::GetStudioTime()), time.GetServerTime());
  // Zero stays zero in both directions; shifted, it would become -18000 or 18000.
  EXPECT_EQ(TimeHelper::ToStudioTimestamp(0), 0);
  EXPECT_EQ(TimeHelper::ToServerTimestamp(0), 0);
}

TEST_F(ServerTime, IsStudioTimeWithoutTheDocument) {
  stage.Provide("data/config/TimeConfig.json", "{ cut off");
  ExpectError("");
  // Without a readable offset nothing is shifted.
  EXPECT_EQ(TimeHelper::ToStudioTimestamp(1000), 1000);
}

TEST_F(ServerTime, FindsTheDailyBoundariesOnTheStudiosClock) {
  UseStudioOffset("-05:00:00");
  // Moments are in UTC, the hour is the studio's. Midnight there is 05:00 UTC, and 21:00 is 02:00
  // UTC of the next day.
  const struct {
    const char* now;
    int hour;
    // Exactly on the boundary both are that same moment; a second later the expiration is a day
    // on.
    const char *start, *expiration;
  } cases[] = {
      {"2026-03-02 04:59:59", 0, "2026-03-01 05:00:00", "2026-03-02 05:00:00"},
      {"2026-03-02 05:00:00", 0, "2026-03-02 05:00:00", "2026-03-02 05:00:00"},
      {"2026-03-02 05:00:01", 0, "2026-03-02 05:00:00", "2026-03-03 05:00:00"},
      {"2026-03-02 12:00:00", 21, "2026-03-02 02:00:00", "2026-03-03 02:00:00"},
  };
  for (const auto& [now, hour, start, expiration] : cases) {
    time.SetServerTime(Utc(now));
    EXPECT_EQ(TimeHelper::GetDailyStartServerTime(TimeSpan::Hours(hour)), Utc(start)) << now;
    EXPECT_EQ(TimeHelper::GetDailyExpirationServerTime(TimeSpan::Hours(hour)), Utc(expiration)) << now;
  }
}

TEST_F(ServerTime, FindsTheWeeklyBoundariesOnTheStudiosClock) {
  UseStudioOffset("-05:00:00");
  // At 03:00 UTC on Monday the studio still has Sunday, so the week that began on the 23rd of
  // February runs on until 05:00. In the third case it is 07:00 there, before the 9 o'clock asked
  // for.
  const struct {
    const char* now;  // the 2nd of March is a Monday
    DayOfWeek day;
    int hour;
    const char *start, *end;
  } cases[] = {
      {"2026-03-02 03:00:00", DayOfWeek::Monday, 0, "2026-02-23 05:00:00", "2026-03-02 05:00:00"},
      {"2026-03-02 05:00:00", DayOfWeek::Monday, 0, "2026-03-02 05:00:00", "2026-03-02 05:00:00"},
      {"2026-03-02 12:00:00", DayOfWeek::Monday, 9, "2026-02-23 14:00:00", "2026-03-02 14:00:00"},
      {"2026-03-02 12:00:00", DayOfWeek::Saturday, 0, "2026-02-28 05:00:00", "2026-03-07 05:00:00"},
  };
  for (const auto& [now, day, hour, start, end] : cases) {
    time.SetServerTime(Utc(now));
    EXPECT_EQ(TimeHelper::GetWeeklyStartServerTime(day, TimeSpan::Hours(hour)), Utc(start)) << now;
    EXPECT_EQ(TimeHelper::GetWeeklyEndServerTime(day, TimeSpan::Hours(hour)), Utc(end)) << now;
  }
}

TEST(TimeUtil, ConvertsAndFormats) {
  // Hours are dropped: 3725 seconds are 1:02:05 and show as 2:05. What is below zero shows as
  // 0:00.
  const std::pair<int, const char*> clocks[] = {
      {9, "0:09"}, {600, "10:00"}, {3725, "2:05"}, {3600, "0:00"}, {-3, "0:00"}};
  for (const auto& [seconds, text] : clocks) EXPECT_EQ(TimeUtil::FormatClockRemaining(seconds), text);
  EXPECT_EQ(TimeUtil::FormatDate(DateTime(2019, 3, 7, 23)), "2019-03-07");

  // -1.5 is cut towards zero; rounding down would give -2.
  EXPECT_EQ(TimeUtil::ToUnixTimestamp(TimeUtil::GetUnixDateTime() - TimeSpan::Seconds(1.5)), -1);
  // Local time is nine hours ahead, which carries 20:00 into the next day and month.
  Clock::Drive(DateTime(2026, 1, 1), TimeSpan::Hours(9));
  EXPECT_EQ(TimeUtil::GetLocalDateTime(Utc("2026-06-30 20:00:00")), DateTime(2026, 7, 1, 5));
}

TEST(TimeScaleManager, AppliesTheScaleThatWasRegisteredLast) {
  auto& scales = TimeScaleManager::instance();
  EXPECT_TRUE(scales.TryAddTimeScale("Pause", 0));
  EXPECT_TRUE(scales.TryAddTimeScale("Slow", 0.5f));
  // The refused 2 must not replace the 0 either, which shows once "Slow" is gone.
  EXPECT_FALSE(scales.TryAddTimeScale("Pause", 2));
  EXPECT_TRUE(HasLogged(R"(warning: Cannot add game time scale "Pause"; id is already registered.)"));
  EXPECT_EQ(Clock::TimeScale(), 0.5f);

  EXPECT_TRUE(scales.TryRemoveTimeScale("Slow"));
  EXPECT_FALSE(scales.TryRemoveTimeScale("Slow"));
  EXPECT_TRUE(HasLogged(R"(warning: Cannot remove game time scale "Slow"; id is not registered.)"));
  // "Pause" was still registered underneath, and applies again.
  EXPECT_EQ(Clock::TimeScale(), 0);
  EXPECT_EQ(scales.currentTimeScaleId, "Pause");

  scales.TryRemoveTimeScale("Pause");
  EXPECT_EQ(Clock::TimeScale(), 1);
  EXPECT_EQ(scales.currentTimeScaleId, "");
}

TEST(TimeScaleManager, NeverLeavesTheGameFrozen) {
  auto& scales = TimeScaleManager::instance();
  scales.TryAddTimeScale("Pause", 0);
  scales.Reset();
  EXPECT_EQ(Clock::TimeScale(), 1);
  // Can be added again only because Reset has forgotten the id as well as the scale.
  EXPECT_TRUE(scales.TryAddTimeScale("Pause", 0));
  World::Clear();
  EXPECT_EQ(Clock::TimeScale(), 1);
}
