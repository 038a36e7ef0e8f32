#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "foundation/text/Decimal.h"

/// Numbers and texts for the screen. The examples are English: other languages have marks of their own.
/// `addSignPrefix` puts a "+" before a number above 0.
namespace Quorvane::StringUtil {

std::string FormatInt(int64_t value, bool addSignPrefix = false);  ///< "1,234,567"
/// Up to two decimals: "1,234.57", and from a million on "1.23e6".
std::string FormatFloat(float value, bool addSignPrefix = false);
std::string FormatDouble(double value, bool addSignPrefix = false);
std::string FormatPercent(int value, bool addSignPrefix = false);
std::string FormatPercent(float value, bool addSignPrefix = false);
std::string FormatPercent(double value, bool addSignPrefix = false);
/// "1.9K" for 1999: rounded down, so that it never shows more than there is. Negative values stay whole.
std::string AbbreviateNumber(int64_t value, int precisionDigits, bool trimZeroPrecision);
/// A store's price, with the "$" that dollar prices sometimes come without.
std::string FormatPrice(std::string_view code, std::string price);

inline Decimal RoundDown(Decimal number, int places) {
  return number.RoundedDown(places);
}
inline Decimal RoundFactor(int places) {
  return {1, places};
}

std::string FirstLetterToUpper(std::string_view str);
std::string_view Trim(std::string_view text);     ///< without the white space at both ends
std::string TrimTrailingZeroes(std::string str);  ///< of the decimals, and the point if none are left
std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to);  ///< in one pass
/// Masks all but the first and last characters.
std::string Obfuscate(std::string_view sourceString, char32_t obfuscationChar, int charsToExposeAtStart,
                      int charsToExposeAtEnd);
/// Unlikely to repeat, but easy to guess: credentials come from Guid::New.
std::string GenerateUID();

/// The separator comes only between two texts that are not empty.
std::string AppendWithCustomSeparator(std::string original, std::string_view append,
                                      std::string_view customSeparator);
std::string AppendWithNewLines(std::string original, std::string_view append, int newlines = 1);
std::string AppendWithSpaces(std::string original, std::string_view append, int spaces = 1);
std::string AppendWithCommas(std::string original, std::string_view append);

}  // namespace Quorvane::StringUtil
