/*
 * Checks dates and time spans at the edges of what they accept: leap days, ends of the range,
 * infinite numbers and malformed text.
 */
#include <cmath>

#include "engine/core/DateTime.h"
#include "stage/Expect.h"

TEST(DateTime, KnowsTheCalendar) {
  const DateTime leapDay(2024, 2, 29, 15, 4, 5);
  EXPECT_EQ(leapDay.ToString("dddd, d MMM yyyy h:mm tt"), "Thursday, 29 Feb 2024 3:04 PM");
  EXPECT_EQ(leapDay.ToUnixTime(), 1709219045);
  EXPECT_EQ(leapDay.AddDays(1).Date(), DateTime(2024, 3, 1));
  EXPECT_EQ(DateTime::FromUnixTime(-1).ToString(), "1969-12-31 23:59:59");
}

TEST(DateTime, RefusesWhatIsNoDate) {
  EXPECT_EQ(DateTime::Parse("2024-02-29T15:04:05"), DateTime(2024, 2, 29, 15, 4, 5));
  for (const char* text :
       {"", "2023-02-29", "2024-2-9", "2024-02-29 24:00:00", "2024-02-29 15:04:05Z", "0000-01-01"})
    EXPECT_EQ(DateTime::Parse(text), std::nullopt) << text;
  // 257 would become 1 if it were squeezed into a byte before the check.
  EXPECT_THROW(DateTime(2024, 257, 1), std::out_of_range);
  EXPECT_THROW(DateTime(2024, 1, 257), std::out_of_range);
  EXPECT_THROW(DateTime(10000, 1, 1), std::out_of_range);
}

TEST(DateTime, StaysWithinTheYearsThatCanBeReadAgain) {
  const DateTime today(2026, 1, 1);
  // Three million days are over 8,000 years, so all of these pass the last year and stop at its
  // final second.
  for (const DateTime late : {DateTime::FromUnixTime(INT64_MAX), today.AddDays(3e6), today.AddDays(INFINITY)})
    EXPECT_EQ(late.ToString(), "9999-12-31 23:59:59");
  for (const DateTime early : {DateTime::FromUnixTime(INT64_MIN), today.AddDays(-1e6), today.AddDays(-1e300)})
    EXPECT_EQ(early, DateTime());
  // NaN compares false with everything, so a range check alone would not catch it.
  EXPECT_EQ(today.AddDays(NAN), today);
}

TEST(TimeSpan, ComesBackFromItsText) {
  // Each text is in the form that ToString writes, so reading and writing must not change it.
  for (const char* text : {"00:00:00", "-1.02:03:04", "23:59:59.2500000", "365.00:00:00"})
    EXPECT_EQ(TimeSpan::Parse(text).value().ToString(), text);
  for (const char* text : {"", "5", "24:00:00", "00:60:00", "1.00:00:00 ", "99999999.00:00:00"})
    EXPECT_EQ(TimeSpan::Parse(text), std::nullopt) << text;
  EXPECT_EQ(TimeSpan::Days(0.7).ToString(), "16:48:00");
}
