#pragma once

#include <cstdint>
#include <memory>

#include "engine/core/DateTime.h"
#include "engine/core/Type.h"

struct TimeConfig {
  TimeSpan studioTimeOffset;  ///< from UTC

  BOOST_DESCRIBE_CLASS(TimeConfig, (), (studioTimeOffset), (), ())
};

/// Studio time, which is server time on the studio's wall clock, and the daily and weekly boundaries at which
/// features roll over. Weekdays and times of day in the configuration are those of the studio.
namespace TimeHelper {

inline constexpr TimeSpan MIDNIGHT;

std::shared_ptr<TimeConfig> GetConfig();
TimeSpan GetStudioTimeOffset();  ///< zero without the document
int64_t GetStudioTimeOffsetSeconds();
/// "No timestamp" stays 0 both ways.
int64_t ToStudioTimestamp(int64_t serverTimestamp);
int64_t ToServerTimestamp(int64_t studioTimestamp);

int64_t GetStudioTime(bool ignoreTimeTravel = false);
DateTime GetServerDateTime(bool ignoreTimeTravel = false);
DateTime GetStudioDateTime(bool ignoreTimeTravel = false);
DayOfWeek GetStudioDayOfWeek(bool ignoreTimeTravel = false);

/// Seconds; both can be negative.
int64_t GetTimeElapsedSinceEvent(int64_t eventTime);
int64_t GetTimeRemainingUntilEvent(int64_t eventTime);
/// Whether a start lies ahead by more than its whole period: the phone's date was wrong then.
bool IsFarAhead(int64_t startTime, int64_t period);
int64_t GetTimeSinceGameStart();  ///< milliseconds

/// The latest (start) or the next (expiration, end) moment at which the studio's clock shows this, as server
/// time. During the very second of a boundary both are now.
int64_t GetDailyStartServerTime(TimeSpan studioTimeOfDay);
int64_t GetDailyExpirationServerTime(TimeSpan studioTimeOfDay);
int64_t GetWeeklyStartServerTime(DayOfWeek studioDayOfWeek, TimeSpan studioTimeOfDay);
int64_t GetWeeklyEndServerTime(DayOfWeek studioDayOfWeek, TimeSpan studioTimeOfDay);

}  // namespace TimeHelper
