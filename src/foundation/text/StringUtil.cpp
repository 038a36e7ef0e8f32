/*
 * Builds the numbers and texts that the player reads. Numbers go through Decimal, which rounds
 * them as written and sets the language's marks; a sign, a suffix or a percent sign is then added
 * around its text. The text helpers work on UTF-8: those that single out characters go through
 * code points, so that a letter of several bytes is not cut apart. The Append functions share one
 * rule for separators.
 */
#include "foundation/text/StringUtil.h"

#include <fmt/core.h>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/Utf8.h"
#include "engine/system/Device.h"
#include "foundation/text/Numbers.h"

namespace Quorvane::StringUtil {

// --- numbers

static std::string SignPrefix(double value, bool addSignPrefix) {
  // A negative number brings its own minus, and zero and NaN get no sign.
  return addSignPrefix && value > 0 ? "+" : "";
}

template <class Real>
static std::string FormatReal(Real value) {
  // Decimal takes finite numbers only.
  if (!std::isfinite(value)) return PlainText(value);
  const Decimal exact = Decimal::Of(value);
  // The limit looks at the value before rounding, so 999,999.999 as a double still shows as
  // "1,000,000", while a million itself shows as "1e6".
  if (std::abs(value) < 1'000'000) return exact.Rounded(2).ToText();

  // Keeps three significant digits: 1,234,567 has magnitude 6, is rounded to -4 places, and gives
  // 1,230,000 and so "1.23e6".
  const Decimal rounded = exact.Rounded(2 - exact.Magnitude());  // may gain a digit: 9,999,000 is 1e7
  return fmt::format("{}e{}", rounded.TimesPowerOfTen(-rounded.Magnitude()).ToText(), rounded.Magnitude());
}

std::string FormatInt(int64_t value, bool addSignPrefix) {
  return SignPrefix(double(value), addSignPrefix) + Decimal(value).ToText();
}

std::string FormatFloat(float value, bool addSignPrefix) {
  return SignPrefix(value, addSignPrefix) + FormatReal(value);
}

std::string FormatDouble(double value, bool addSignPrefix) {
  return SignPrefix(value, addSignPrefix) + FormatReal(value);
}

// The value is in percent already and is not multiplied: 12 gives "12%".
std::string FormatPercent(int value, bool addSignPrefix) {
  return FormatInt(value, addSignPrefix) + '%';
}

std::string FormatPercent(float value, bool addSignPrefix) {
  return FormatFloat(value, addSignPrefix) + '%';
}

std::string FormatPercent(double value, bool addSignPrefix) {
  return FormatDouble(value, addSignPrefix) + '%';
}

std::string AbbreviateNumber(int64_t value, int precisionDigits, bool trimZeroPrecision) {
  if (value == 0) return "0";

  // Past the last suffix the number just grows: 10^12 shows as 1,000 of "G".
  static constexpr const char* SUFFIXES[] = {"", "K", "M", "G"};
  const int thousands = value < 0 ? 0 : std::min(Decimal(value).Magnitude() / 3, 3);
  // The shift is exact, as it changes only the exponent: 1999 has magnitude 3, becomes 1.999, and
  // to one place 1.9. Without trimming, 2000 shows as "2.0K", with it as "2K".
  const Decimal shown = RoundDown(Decimal(value, -3 * thousands), precisionDigits);
  return shown.ToText(trimZeroPrecision ? 0 : precisionDigits) + SUFFIXES[thousands];
}

std::string FormatPrice(std::string_view code, std::string price) {
  return code == "USD" && price.find('$') == price.npos ? '$' + price : price;
}

// --- texts

std::string FirstLetterToUpper(std::string_view str) {
  const std::u32string letters = Utf8::ToCodePoints(str);
  if (letters.empty()) return "";
  return Utf8::ToUpper(Utf8::FromCodePoints(letters.substr(0, 1))) + Utf8::FromCodePoints(letters.substr(1));
}

// The result is a view into the caller's text and must not outlive it.
std::string_view Trim(std::string_view text) {
  constexpr std::string_view WHITE_SPACE = " \t\r\n";
  const size_t first = text.find_first_not_of(WHITE_SPACE);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(WHITE_SPACE) + 1 - first);
}

// "1.50" gives "1.5" and "2.00" gives "2"; "100" has no point and keeps its zeros.
std::string TrimTrailingZeroes(std::string str) {
  const size_t point = str.find('.');
  if (point == str.npos) return str;
  const size_t last = str.find_last_not_of('0');
  return str.substr(0, last == point ? point : last + 1);
}

std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to) {
  std::string replaced;
  // The search goes on behind each match and never looks at what was put in, so `to` may contain
  // `from`.
  for (size_t found; (found = text.find(from)) != text.npos; text.remove_prefix(found + from.size()))
    replaced.append(text.substr(0, found)).append(to);
  return replaced.append(text);
}

std::string Obfuscate(std::string_view sourceString, char32_t obfuscationChar, int charsToExposeAtStart,
                      int charsToExposeAtEnd) {
  std::u32string letters = Utf8::ToCodePoints(sourceString);
  // Counts below 0 are taken as 0. Where the two exposed ends meet or overlap, nothing is masked:
  // of three letters with two exposed at each end, the loop would run from 2 to 1.
  const int end = int(letters.size()) - std::max(charsToExposeAtEnd, 0);
  for (int i = std::max(charsToExposeAtStart, 0); i < end; ++i) letters[i] = obfuscationChar;
  return Utf8::FromCodePoints(letters);
}

std::string GenerateUID() {
  // The hashes of language and device type are the same for many players; the seconds and the
  // random number tell ids apart. std::hash may differ between libraries, so don't recompute a
  // part to compare it.
  const auto hash = [](const std::string& text) { return uint32_t(std::hash<std::string>()(text)); };
  const auto seconds = int64_t(RoundHalfToEven((Clock::UtcNow() - DateTime()).TotalSeconds()));
  return fmt::format("{:X}-{:X}-{:X}-{:X}", hash(Device::Profile().language),
                     hash(Device::Profile().deviceType), seconds, Random::Range(0, 1'000'000'000));
}

std::string AppendWithCustomSeparator(std::string original, std::string_view append,
                                      std::string_view customSeparator) {
  if (!original.empty() && !append.empty()) original += customSeparator;
  original += append;
  return original;
}

std::string AppendWithNewLines(std::string original, std::string_view append, int newlines) {
  // A negative count would turn into a huge size and make the string's constructor throw.
  return AppendWithCustomSeparator(std::move(original), append, std::string(std::max(newlines, 0), '\n'));
}

std::string AppendWithSpaces(std::string original, std::string_view append, int spaces) {
  return AppendWithCustomSeparator(std::move(original), append, std::string(std::max(spaces, 0), ' '));
}

std::string AppendWithCommas(std::string original, std::string_view append) {
  return AppendWithCustomSeparator(std::move(original), append, ", ");
}

}  // namespace Quorvane::StringUtil
