/*
 * Pins down how numbers, prices, versions, colours and ids turn into text, and how some of these
 * are read back. The tests are mainly tables of inputs and exact results, chosen at the edges:
 * halves, limits, NaN, empty texts and characters of more than one byte. Malformed versions and
 * colours must throw, whereas numbers out of range are brought back into it.
 */
#include <climits>
#include <cmath>

#include "foundation/scene/ColorUtil.h"
#include "foundation/text/Guid.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/text/Numbers.h"
#include "foundation/text/StringUtil.h"
#include "foundation/text/VersionUtil.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

using namespace Quorvane::StringUtil;
using testing::MatchesRegex;

TEST(StringUtil, FormatsWholeNumbers) {
  // True asks for a plus sign, which zero doesn't get. The smallest 64-bit value is included
  // because its magnitude doesn't fit the type, so simply negating it would overflow.
  const std::pair<int64_t, const char*> cases[] = {{0, "0"},
                                                   {-5, "-5"},
                                                   {999, "+999"},
                                                   {1000, "+1,000"},
                                                   {-123456, "-123,456"},
                                                   {INT64_MIN, "-9,223,372,036,854,775,808"}};
  for (const auto& [value, text] : cases) EXPECT_EQ(FormatInt(value, true), text);
  EXPECT_EQ(FormatInt(1234567), "1,234,567");
  EXPECT_EQ(FormatPercent(25, true), "+25%");
}

TEST(StringUtil, FormatsFractionsAsTheyAreWritten) {
  // Two decimals are kept, and halves round away from zero as the number is written: 1.005 is
  // stored slightly below that, yet gives 1.01. Values that round to zero lose their minus sign.
  // From a million on an exponent is used: 1235000 is 1.235e6 and becomes 1.24e6, while 9.999e6
  // rounds up to a full ten and so becomes 1e7.
  const std::pair<double, const char*> cases[] = {
      {0, "0"},           {0.5, "0.5"},    {0.004, "0"},           {-0.004, "0"},
      {0.005, "0.01"},    {0.125, "0.13"}, {-0.125, "-0.13"},      {1.005, "1.01"},
      {2.675, "2.68"},    {9.995, "10"},   {1e-30, "0"},           {999999.5, "999,999.5"},
      {1e6, "1e6"},       {-1e6, "-1e6"},  {1235000, "1.24e6"},    {9999000, "1e7"},
      {1.5e30, "1.5e30"}, {NAN, "NaN"},    {INFINITY, "Infinity"}, {-INFINITY, "-Infinity"}};
  for (const auto& [value, text] : cases) {
    // Narrowing to float changes the stored value, but the text must stay the same.
    EXPECT_EQ(FormatFloat(float(value)), text);
    EXPECT_EQ(FormatDouble(value), text);
  }
  EXPECT_EQ(FormatPercent(12.5f, true), "+12.5%");
  EXPECT_EQ(FormatPercent(-12.5, true), "-12.5%");
}

// Digits beyond those asked for are cut off, so 999999 stays 999K and never turns into 1M. 1150000
// must still give 1.15M, although 1.15 is stored slightly too low and careless cutting would show
// 1.14. G is the largest unit, so larger numbers are grouped before it. Negative numbers are
// written out in full.
TEST(StringUtil, AbbreviatesWithoutEverRoundingUp) {
  const struct {
    int64_t value;
    int digits;
    bool trim;
    const char* text;
  } cases[] = {{0, 2, false, "0"},
               {999, 2, false, "999.00"},
               {100, 1, true, "100"},
               {1500, 1, false, "1.5K"},
               {1999, 1, true, "1.9K"},
               {2000, 2, true, "2K"},
               {999999, 0, true, "999K"},
               {1150000, 2, true, "1.15M"},
               {1234567, 2, true, "1.23M"},
               {1000000000, 0, false, "1G"},
               {5000000000000, 1, false, "5,000.0G"},
               {-1500, 1, true, "-1,500"}};
  for (const auto& [value, digits, trim, text] : cases)
    EXPECT_EQ(AbbreviateNumber(value, digits, trim), text);

  // Down means towards minus infinity, so -1.11 becomes -1.2. Negative digits work left of the
  // point: 1299 times 0.01 is 12.99, cut to 12, which gives 1200.
  EXPECT_EQ(RoundDown(Decimal::Of(-1.11), 1), Decimal::Of(-1.2));
  EXPECT_EQ(RoundDown(1299, -2), 1200);
  EXPECT_EQ(RoundFactor(-2), Decimal::Of(0.01));
}

TEST(StringUtil, ChangesTextsByWholeCharacters) {
  // Characters are counted, not bytes: ü takes two bytes in UTF-8 but is one letter to raise or
  // mask. Of ten characters, two are kept at each end and six masked; if the kept ends cover the
  // whole text, as with 3 and 3 of four, nothing is masked. Zeroes are trimmed only after a point,
  // so 100 stays whole. A separator appears only between two texts that aren't empty.
  const std::pair<std::string, const char*> cases[] = {{FirstLetterToUpper(""), ""},
                                                       {FirstLetterToUpper("über all"), "Über all"},
                                                       {TrimTrailingZeroes("1.500"), "1.5"},
                                                       {TrimTrailingZeroes("2.000"), "2"},
                                                       {TrimTrailingZeroes("100"), "100"},
                                                       {TrimTrailingZeroes("1.2.30"), "1.2.3"},
                                                       {Obfuscate("jürgen@web", '*', 2, 2), "jü******eb"},
                                                       {Obfuscate("abcd", '*', 3, 3), "abcd"},
                                                       {FormatPrice("USD", "0.99"), "$0.99"},
                                                       {FormatPrice("USD", "US$0.99"), "US$0.99"},
                                                       {FormatPrice("EUR", "0,99"), "0,99"},
                                                       {AppendWithCommas("", "b"), "b"},
                                                       {AppendWithCommas("a", ""), "a"},
                                                       {AppendWithCommas("a", "b"), "a, b"},
                                                       {AppendWithNewLines("a", "b", 2), "a\n\nb"},
                                                       {AppendWithSpaces("a", "b", 3), "a   b"}};
  for (const auto& [actual, expected] : cases) EXPECT_EQ(actual, expected);
}

TEST(Ids, HaveTheirShapeAndDiffer) {
  Stage stage;
  // The 4 and the choice of 8, 9, a or b are the version and variant marks of a random GUID.
  EXPECT_THAT(Guid::New(),
              MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
  EXPECT_NE(Guid::New(), Guid::New());
  // The groups around the fixed one aren't padded, so each may be shorter than eight digits.
  EXPECT_THAT(GenerateUID(), MatchesRegex("[0-9A-F]{1,8}-[0-9A-F]{1,8}-EE0E858C0-[0-9A-F]{1,8}"));
}

TEST(VersionUtil, ComparesAsFarAsTheRequiredVersionGoes) {
  using Quorvane::VersionUtil::MeetsOrExceedsVersion;
  // Only as many parts are compared as the required version has, so 1.4 never gets to the "2-beta"
  // in 1.4.2-beta. Parts compare as numbers, which puts 1.10 above 1.9, and a part absent from the
  // actual version counts as zero. If either text is empty, the requirement is met.
  const struct {
    const char *required, *actual;
    bool meets;
  } cases[] = {{"", "1", true},         {"2", "", true},          {"1.2", "1.2.1", true},
               {"1.2.1", "1.2", false}, {"1.2.0", "1.2", true},   {"1.9", "1.10", true},
               {"2.0", "1.99", false},  {" 1.3\n", "1.2", false}, {"1.4", "1.4.2-beta", true}};
  for (const auto& [required, actual, meets] : cases)
    EXPECT_EQ(MeetsOrExceedsVersion(required, actual), meets) << required << " by " << actual;

  // The same text that passes as an actual version throws as a required one, since there every
  // part must be a number. The last example is too large for a 32-bit int.
  for (const char* malformed : {"1.4.2-beta", "1..2", "v1", "1.4.", "99999999999"})
    EXPECT_THROW(MeetsOrExceedsVersion(malformed, "1.4.2"), std::invalid_argument) << malformed;
}

TEST(ColorUtil, WritesAndReadsSixDigits) {
  // Alpha is dropped in writing and ignored in reading: the 33 at the end changes nothing. Letters
  // may be of either case.
  EXPECT_EQ(ColorUtil::ColorToHex({255, 10, 0, 7}), "FF0A00");
  EXPECT_EQ(Color32(ColorUtil::HexToColor("ff0A0033")), Color32(255, 10, 0));
  // A sign is rejected even though common number parsers would accept it as part of a hexadecimal
  // number.
  for (const char* malformed : {"", "FF00", "#FF0000", "GG0000", "-F0000"})
    EXPECT_THROW(ColorUtil::HexToColor(malformed), std::invalid_argument) << malformed;
}

TEST(Numbers, BecomeIntsAndTextsWithoutSurprises) {
  // Cutting goes towards zero, while rounding takes halves to the even neighbour: 2.5 gives 2 but
  // 3.5 gives 4. Values beyond the range stop at its limits and NaN becomes 0, cases where a bare
  // cast would be undefined.
  const struct {
    double value;
    int cut, rounded;
  } cases[] = {
      {2.5, 2, 2}, {3.5, 3, 4}, {-2.7, -2, -3}, {INFINITY, INT_MAX, INT_MAX}, {-1e20, INT_MIN, INT_MIN},
      {NAN, 0, 0}};
  for (const auto& [value, cut, rounded] : cases) {
    EXPECT_EQ(ToInt(value), cut) << value;
    EXPECT_EQ(RoundToInt(value), rounded) << value;
  }
  // A float shows seven digits here, and the double sum below hides its tiny binary error instead
  // of ending in a 4 many places on.
  EXPECT_EQ(PlainText(1 / 3.f), "0.3333333");
  EXPECT_EQ(PlainText(0.1 + 0.2), "0.3");
  EXPECT_EQ(PlainText(20.f), "20");

  using Quorvane::NumberUtil::Normalize;
  EXPECT_EQ(Normalize(1, 4), 0.25f);
  // The share is capped at 1, and a total of zero gives 0 instead of a division by zero.
  EXPECT_EQ(Normalize(5, 4), 1);
  EXPECT_EQ(Normalize(5, 0), 0);
}
