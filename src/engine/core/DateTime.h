#pragma once

#include <boost/describe/enum.hpp>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };
BOOST_DESCRIBE_ENUM(DayOfWeek, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday)

/// A length of time, exact to the microsecond. Its text is "[-][d.]hh:mm:ss[.ffffff]".
struct TimeSpan {
  int64_t microseconds = 0;

  static TimeSpan Seconds(double seconds);  ///< to the nearest microsecond, and 30,000 years at most
  static TimeSpan Minutes(double minutes) { return Seconds(minutes * 60); }
  static TimeSpan Hours(double hours) { return Seconds(hours * 3600); }
  static TimeSpan Days(double days) { return Seconds(days * 86400); }
  static std::optional<TimeSpan> Parse(std::string_view text);

  double TotalSeconds() const { return microseconds / 1e6; }
  double TotalDays() const { return TotalSeconds() / 86400; }
  std::string ToString() const;

  auto operator<=>(const TimeSpan&) const = default;
  TimeSpan operator+(TimeSpan other) const { return {microseconds + other.microseconds}; }
  TimeSpan operator-(TimeSpan other) const { return {microseconds - other.microseconds}; }
  TimeSpan operator-() const { return {-microseconds}; }
};

/// A date with its time of day, without a zone: what a calendar and a clock on the wall show. What
/// is reckoned beyond the years 1 to 9999 stops there, so that every date can be written and read again.
class DateTime {
 public:
  DateTime() = default;  ///< the first of January of the year 1
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

  static DateTime FromUnixTime(int64_t seconds);
  /// "yyyy-MM-dd[ HH:mm:ss]", also with a "T" between; anything after it is refused.
  static std::optional<DateTime> Parse(std::string_view text);

  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const;
  int Minute() const;
  int Second() const;
  DayOfWeek Weekday() const;
  DateTime Date() const;  ///< the same day at midnight
  TimeSpan TimeOfDay() const;
  int64_t ToUnixTime() const;

  DateTime AddDays(double days) const { return *this + TimeSpan::Days(days); }

  std::string ToString() const;  ///< "yyyy-MM-dd HH:mm:ss"
  /// Parts of a custom format: yyyy yy MMMM MMM MM M dddd ddd dd d HH H hh h mm m ss s tt; the rest as it
  /// stands. Names are English.
  std::string ToString(std::string_view format) const;

  auto operator<=>(const DateTime&) const = default;
  DateTime operator+(TimeSpan span) const { return DateTime(m_microseconds + span.microseconds); }
  DateTime operator-(TimeSpan span) const { return DateTime(m_microseconds - span.microseconds); }
  TimeSpan operator-(DateTime other) const { return {m_microseconds - other.m_microseconds}; }

 private:
  explicit DateTime(int64_t microseconds);

  int64_t m_microseconds = 0;  // since the first of January of the year 1
};
