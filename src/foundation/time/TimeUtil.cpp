/*
 * Converts between dates and whole seconds or milliseconds, and writes both as text. The device's
 * time is read from the engine's clock.
 */
#include "foundation/time/TimeUtil.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/core/Clock.h"

namespace TimeUtil {

DateTime GetUnixDateTime() {
  return DateTime::FromUnixTime(0);
}

int64_t ToUnixTimestamp(DateTime date) {
  return (date - GetUnixDateTime()).microseconds / 1'000'000;
}

int64_t GetDeviceTime() {
  return Clock::UnixTime();
}

int64_t GetDeviceMilliseconds() {
  // Don't mix these with GetDeviceTime: the unit and the starting year both differ.
  return (Clock::UtcNow() - DateTime()).microseconds / 1000;
}

DateTime GetLocalDateTime(int64_t eventTime) {
  return Clock::ToLocal(DateTime::FromUnixTime(eventTime));
}

std::string FormatClockRemaining(int64_t secondsRemaining) {
  const int64_t seconds = std::max<int64_t>(secondsRemaining, 0);  // a clock that has run out stands at 0:00
  // 3,900 seconds are 65 minutes and show as "5:00".
  return fmt::format("{}:{:02}", seconds / 60 % 60, seconds % 60);
}

std::string FormatDate(DateTime date) {
  return fmt::format("{}-{:02}-{:02}", date.Year(), date.Month(), date.Day());
}

}  // namespace TimeUtil
