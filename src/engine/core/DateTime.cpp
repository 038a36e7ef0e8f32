/*
 * Converts between calendar dates, lengths of time and their texts, with a single count of
 * microseconds behind each value. Parsing runs a Scanner over the text, which checks its shape,
 * and the ranges are checked afterwards. A date given in parts throws when it does not exist,
 * while one that is reckoned goes through the private constructor and is held within the years 1
 * to 9999. The getters work the other way, splitting the count into whole days for the calendar
 * and a rest for the clock.
 */
#include "engine/core/DateTime.h"

#include <fmt/core.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <stdexcept>

namespace {

using std::chrono::days;
using std::chrono::sys_days;

constexpr int64_t SECOND = 1'000'000, DAY = 86'400 * SECOND;
// The last microsecond of the year 9999: the 3,652,059 days before the year 10000, less one
// microsecond.
constexpr int64_t LAST_MOMENT =
    (sys_days(std::chrono::year(10000) / 1 / 1) - sys_days(std::chrono::year(1) / 1 / 1)).count() * DAY - 1;
// 719,162 days lie between the two epochs.
constexpr int64_t UNIX_DAYS =
    (sys_days(std::chrono::year(1970) / 1 / 1) - sys_days(std::chrono::year(1) / 1 / 1)).count();

constexpr const char* MONTHS[] = {"January", "February", "March",     "April",   "May",      "June",
                                  "July",    "August",   "September", "October", "November", "December"};
constexpr const char* WEEKDAYS[] = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                    "Thursday", "Friday", "Saturday"};

// Rounds down where plain division rounds towards zero: -1 by 10 gives 0 - 1 = -1. `b` has to be
// positive.
int64_t FloorDiv(int64_t a, int64_t b) {
  return a / b - (a % b < 0);
}

std::chrono::year_month_day Calendar(int64_t microseconds) {
  return sys_days(std::chrono::year(1) / 1 / 1) + days(FloorDiv(microseconds, DAY));
}

/// Reads digits one number after another; `ok` stays false after the first thing that does not fit.
struct Scanner {
  std::string_view text;
  bool ok = true;

  // Stops after `most` digits and leaves the rest in `text`. Digits(1, 2) on "123" returns 12, and
  // the "3" left over then fails at the next Expect or at the check for an empty rest.
  int Digits(size_t least, size_t most) {
    int value = 0;
    size_t count = 0;
    for (; count < most && count < text.size() && text[count] >= '0' && text[count] <= '9'; ++count)
      value = value * 10 + (text[count] - '0');
    ok = ok && count >= least;
    text.remove_prefix(count);
    return value;
  }
  // Leaves `ok` alone when the letter is missing, which makes it fit for optional parts.
  bool Accept(char c) {
    if (text.empty() || text[0] != c) return false;
    text.remove_prefix(1);
    return true;
  }
  // Accept stands first so that the letter is consumed even when `ok` is already false.
  void Expect(char c) { ok = Accept(c) && ok; }
};

}  // namespace

TimeSpan TimeSpan::Seconds(double seconds) {
  constexpr double LONGEST = 1e12;
  // llround has no usable result for NaN or for values beyond 64 bits. The limit of 1e12 seconds
  // makes 1e18 microseconds, which still fits, and infinities are clamped to it as well.
  return {std::isnan(seconds) ? 0 : std::llround(std::clamp(seconds, -LONGEST, LONGEST) * SECOND)};
}

std::optional<TimeSpan> TimeSpan::Parse(std::string_view text) {
  Scanner scan{text};
  const bool negative = scan.Accept('-');
  int64_t dayCount = 0;
  int hours = scan.Digits(1, 7);
  // Only the dot tells whether the first number was days or hours. "1.02:03:04.5" has 1 day and 2
  // hours, 93,784.5 seconds in all, while "02:03" has hours and minutes only.
  if (scan.Accept('.')) dayCount = hours, hours = scan.Digits(1, 2);
  scan.Expect(':');
  const int minutes = scan.Digits(1, 2);
  int seconds = 0, fraction = 0;
  if (scan.Accept(':')) {
    seconds = scan.Digits(1, 2);
    if (scan.Accept('.')) {
      const size_t before = scan.text.size();
      fraction = scan.Digits(1, 6);
      // Brings a shorter fraction to microseconds: the "5" of ".5" is one digit, so it is
      // multiplied by ten five times and becomes 500,000.
      for (size_t digits = before - scan.text.size(); digits < 6; ++digits) fraction *= 10;
      scan.Digits(0, 1);  // ten-millionths are dropped
    }
  }
  // Hours stop at 23 even without days, so a whole day has to be written as "1.00:00", not
  // "24:00".
  if (!scan.ok || !scan.text.empty() || hours > 23 || minutes > 59 || seconds > 59) return std::nullopt;
  const int64_t total = dayCount * DAY + (hours * 3600 + minutes * 60 + seconds) * SECOND + fraction;
  return TimeSpan{negative ? -total : total};
}

std::string TimeSpan::ToString() const {
  const int64_t total = std::abs(microseconds), dayCount = total / DAY, seconds = total / SECOND;
  std::string text = microseconds < 0 ? "-" : "";
  if (dayCount) text += fmt::format("{}.", dayCount);
  text += fmt::format("{:02}:{:02}:{:02}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
  // Seven decimals are written, the last of them always 0; Parse reads that digit and drops it.
  if (total % SECOND) text += fmt::format(".{:06}0", total % SECOND);
  return text;
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
  const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month),
                                         std::chrono::day(day)};
  const auto isIn = [](int value, int least, int most) { return value >= least && value <= most; };
  // The plain numbers are checked as well, because the chrono types hold only small ranges and
  // could turn a number outside them into a valid one. date.ok() then refuses days such as the
  // 30th of February.
  const bool isDate = isIn(year, 1, 9999) && isIn(month, 1, 12) && isIn(day, 1, 31) && date.ok();
  if (!isDate || !isIn(hour, 0, 23) || !isIn(minute, 0, 59) || !isIn(second, 0, 59))
    throw std::out_of_range("no such date");
  const int64_t since = (sys_days(date) - sys_days(std::chrono::year(1) / 1 / 1)).count();
  m_microseconds = since * DAY + (hour * 3600 + minute * 60 + second) * SECOND;
}

DateTime::DateTime(int64_t microseconds)
    : m_microseconds(std::clamp<int64_t>(microseconds, 0, LAST_MOMENT)) {}

DateTime DateTime::FromUnixTime(int64_t seconds) {
  constexpr int64_t FARTHEST = LAST_MOMENT / SECOND;
  // Clamping before the multiplication keeps it from overflowing; the constructor then clamps the
  // sum to the valid years.
  return DateTime(UNIX_DAYS * DAY + std::clamp(seconds, -FARTHEST, FARTHEST) * SECOND);
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
  Scanner scan{text};
  const int year = scan.Digits(4, 4);
  scan.Expect('-');
  const int month = scan.Digits(2, 2);
  scan.Expect('-');
  const int day = scan.Digits(2, 2);
  int hour = 0, minute = 0, second = 0;
  // After the separator the whole time is required, down to the seconds.
  if (scan.Accept(' ') || scan.Accept('T')) {
    hour = scan.Digits(2, 2);
    scan.Expect(':');
    minute = scan.Digits(2, 2);
    scan.Expect(':');
    second = scan.Digits(2, 2);
  }
  if (!scan.ok || !scan.text.empty()) return std::nullopt;
  // "2024-02-30" has the right shape and gets this far; the constructor's exception becomes an
  // empty result.
  try {
    return DateTime(year, month, day, hour, minute, second);
  } catch (const std::out_of_range&) {
    return std::nullopt;
  }
}

int DateTime::Year() const {
  return int(Calendar(m_microseconds).year());
}
int DateTime::Month() const {
  return int(unsigned(Calendar(m_microseconds).month()));
}
int DateTime::Day() const {
  return int(unsigned(Calendar(m_microseconds).day()));
}
int DateTime::Hour() const {
  return int(TimeOfDay().microseconds / (3600 * SECOND));
}
int DateTime::Minute() const {
  return int(TimeOfDay().microseconds / (60 * SECOND) % 60);
}
int DateTime::Second() const {
  return int(TimeOfDay().microseconds / SECOND % 60);
}
DayOfWeek DateTime::Weekday() const {
  // Day 719,162, the first of 1970, leaves 3 when divided by 7, and (3 + 8) % 7 = 4 is Thursday.
  return ::DayOfWeek((FloorDiv(m_microseconds, DAY) % 7 + 8) % 7);  // the year 1 began on a Monday
}
DateTime DateTime::Date() const {
  return DateTime(FloorDiv(m_microseconds, DAY) * DAY);
}
TimeSpan DateTime::TimeOfDay() const {
  return {m_microseconds - Date().m_microseconds};
}
int64_t DateTime::ToUnixTime() const {
  return FloorDiv(m_microseconds, SECOND) - UNIX_DAYS * 86'400;
}

std::string DateTime::ToString() const {
  return ToString("yyyy-MM-dd HH:mm:ss");
}

// Takes the format one run of equal letters at a time, the length of the run choosing the form:
// "d.MM.yy" gives "5.03.24" for the 5th of March 2024. Nothing can be quoted, so a letter with a
// meaning is replaced even inside a word.
std::string DateTime::ToString(std::string_view format) const {
  std::string text;
  while (!format.empty()) {
    const char letter = format[0];
    // A run that reaches the end finds no other letter, and min turns that npos into the length.
    const size_t length = std::min(format.find_first_not_of(letter), format.size());
    const auto number = [&](int value) {
      return length == 1 ? fmt::format("{}", value) : fmt::format("{:02}", value);
    };
    const auto name = [&](const char* full) {
      return length == 3 ? std::string(full, 3) : std::string(full);
    };
    switch (letter) {
      case 'y':
        text += length > 2 ? fmt::format("{:04}", Year()) : fmt::format("{:02}", Year() % 100);
        break;
      case 'M':
        text += length > 2 ? name(MONTHS[Month() - 1]) : number(Month());
        break;
      case 'd':
        text += length > 2 ? name(WEEKDAYS[int(Weekday())]) : number(Day());
        break;
      case 'H':
        text += number(Hour());
        break;
      case 'h':
        // Hours 0 and 12 both give 12, and 13 gives (13 + 11) % 12 + 1 = 1.
        text += number((Hour() + 11) % 12 + 1);
        break;
      case 'm':
        text += number(Minute());
        break;
      case 's':
        text += number(Second());
        break;
      case 't':
        text += Hour() < 12 ? "AM" : "PM";
        break;
      default:
        text.append(format.substr(0, length));
    }
    format.remove_prefix(length);
  }
  return text;
}
