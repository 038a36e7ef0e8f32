#pragma once

#include <cstdint>
#include <string>

#include "engine/core/DateTime.h"

/// Between calendar dates and seconds since 1970, and both as text.
namespace TimeUtil {

inline constexpr int64_t SECONDS_PER_DAY = 86'400, SECONDS_PER_WEEK = 7 * SECONDS_PER_DAY;

DateTime GetUnixDateTime();              ///< the epoch: 1970-01-01 00:00:00
int64_t ToUnixTimestamp(DateTime date);  ///< whole seconds, cut toward zero
int64_t GetDeviceTime();                 ///< by the device's UTC clock, which the player can set
int64_t GetDeviceMilliseconds();         ///< the same clock, counted from the year 1
/// In the device's zone: for dates shown to the player.
DateTime GetLocalDateTime(int64_t eventTime);

std::string FormatClockRemaining(int64_t secondsRemaining);  ///< "2:05"; whole hours are dropped
std::string FormatDate(DateTime date);                       ///< "2019-03-07"

}  // namespace TimeUtil
