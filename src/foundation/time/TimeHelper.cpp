/*
 * Shifts server time by the configured offset to get the studio's clock, and finds the daily and
 * weekly boundaries on it. For a boundary, the current server time becomes a studio date, the time
 * of day is added, and the sum goes back to server time; Latest or Next then moves it by a period
 * if it lies on the wrong side of now. Nothing is stored here: the time comes from TimeManager and
 * the offset from ConfigManager at each call.
 */
#include "foundation/time/TimeHelper.h"

#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/time/TimeManager.h"
#include "foundation/time/TimeUtil.h"

REGISTER_TYPE(TimeConfig)

namespace TimeHelper {

using TimeUtil::SECONDS_PER_DAY, TimeUtil::SECONDS_PER_WEEK;

// Includes time travel by default, so the durations and boundaries below travel along.
static int64_t ServerTime(bool ignoreTimeTravel = false) {
  return TimeManager::instance().GetServerTime(ignoreTimeTravel);
}

// --- studio time

std::shared_ptr<TimeConfig> GetConfig() {
  return ConfigManager::instance().GetConfig<TimeConfig>("config", "TimeConfig");
}

TimeSpan GetStudioTimeOffset() {
  const auto config = GetConfig();
  return config ? config->studioTimeOffset : TimeSpan();
}

int64_t GetStudioTimeOffsetSeconds() {
  return int64_t(GetStudioTimeOffset().TotalSeconds());
}

int64_t ToStudioTimestamp(int64_t serverTimestamp) {
  // Shifting a 0 would make it look like a real moment.
  return serverTimestamp < 1 ? 0 : serverTimestamp + GetStudioTimeOffsetSeconds();
}

int64_t ToServerTimestamp(int64_t studioTimestamp) {
  return studioTimestamp < 1 ? 0 : studioTimestamp - GetStudioTimeOffsetSeconds();
}

int64_t GetStudioTime(bool ignoreTimeTravel) {
  return ToStudioTimestamp(ServerTime(ignoreTimeTravel));
}

DateTime GetServerDateTime(bool ignoreTimeTravel) {
  return DateTime::FromUnixTime(ServerTime(ignoreTimeTravel));
}

DateTime GetStudioDateTime(bool ignoreTimeTravel) {
  return DateTime::FromUnixTime(GetStudioTime(ignoreTimeTravel));
}

DayOfWeek GetStudioDayOfWeek(bool ignoreTimeTravel) {
  return GetStudioDateTime(ignoreTimeTravel).Weekday();
}

// --- durations

int64_t GetTimeElapsedSinceEvent(int64_t eventTime) {
  return ServerTime() - eventTime;
}

int64_t GetTimeRemainingUntilEvent(int64_t eventTime) {
  return eventTime - ServerTime();
}

bool IsFarAhead(int64_t startTime, int64_t period) {
  // A start within one period ahead is still plausible, and exactly one period counts as such.
  return GetTimeRemainingUntilEvent(startTime) > period;
}

int64_t GetTimeSinceGameStart() {
  // Both ends are read from the device's clock, so server time need not be known yet.
  return TimeUtil::GetDeviceMilliseconds() - TimeManager::instance().startTime;
}

// --- boundaries

namespace {

/// The occurrence of a boundary in the studio's current day or week, which may be over or still to come. It
/// keeps its own "now", so that a second that ticks meanwhile changes nothing.
struct Boundary {
  int64_t now, moment, period;

  // With a daily boundary at 6:00 and a now of 5:00, the moment lies an hour ahead: Latest goes
  // back to yesterday's, Next keeps today's. At 7:00 it is the other way round.
  int64_t Latest() const { return moment > now ? moment - period : moment; }
  int64_t Next() const { return moment < now ? moment + period : moment; }
};

DateTime StudioDateAt(int64_t serverTime) {
  return DateTime::FromUnixTime(ToStudioTimestamp(serverTime)).Date();
}

int64_t ServerTimeAt(DateTime studioDateTime) {
  // The studio date must go through both steps: ToUnixTimestamp reads it as if it were UTC, and
  // ToServerTimestamp takes the offset off again.
  return ToServerTimestamp(TimeUtil::ToUnixTimestamp(studioDateTime));
}

Boundary Daily(TimeSpan timeOfDay) {
  const int64_t now = ServerTime();
  return {now, ServerTimeAt(StudioDateAt(now) + timeOfDay), SECONDS_PER_DAY};
}

Boundary Weekly(DayOfWeek day, TimeSpan timeOfDay) {
  const int64_t now = ServerTime();
  const DateTime today = StudioDateAt(now);
  // The 7 keeps the remainder from going negative: for a weekday numbered two above today's, (-2 +
  // 7) % 7 is 5 days ago. On the day itself it is 0, and the moment may still be ahead.
  const int daysAgo = (int(today.Weekday()) - int(day) + 7) % 7;
  return {now, ServerTimeAt(today.AddDays(-daysAgo) + timeOfDay), SECONDS_PER_WEEK};
}

}  // namespace

int64_t GetDailyStartServerTime(TimeSpan studioTimeOfDay) {
  return Daily(studioTimeOfDay).Latest();
}

int64_t GetDailyExpirationServerTime(TimeSpan studioTimeOfDay) {
  return Daily(studioTimeOfDay).Next();
}

int64_t GetWeeklyStartServerTime(DayOfWeek studioDayOfWeek, TimeSpan studioTimeOfDay) {
  return Weekly(studioDayOfWeek, studioTimeOfDay).Latest();
}

int64_t GetWeeklyEndServerTime(DayOfWeek studioDayOfWeek, TimeSpan studioTimeOfDay) {
  return Weekly(studioDayOfWeek, studioTimeOfDay).Next();
}

}  // namespace TimeHelper
