/*
 * Reads a binary number by printing it to the digits its type is good for, then rounds on whole
 * decimal digits. The constructor strips trailing zeros, and RoundedDown and equality rely on
 * that. ToText lays the digits out again with the marks of the language.
 */
#include "foundation/text/Decimal.h"

#include <fmt/core.h>

#include <algorithm>

// Cuts the sign off the text instead of negating, since the lowest int64_t has no positive
// counterpart.
static std::string DigitsOf(int64_t number) {
  return std::to_string(number).substr(number < 0);
}

static Decimal WithDigits(double value, int significantDigits) {
  std::string text = fmt::format("{:.{}e}", value, significantDigits - 1);  // "-1.150000e+06"
  std::erase(text, '.');
  return {std::stoll(text), std::stoi(text.substr(text.find('e') + 1)) - (significantDigits - 1)};
}

/// Cuts toward zero.
static int64_t WithoutLastDigits(int64_t number, int count) {
  for (; count > 0 && number != 0; --count) number /= 10;
  return number;
}

Decimal::Decimal(int64_t digits, int exponent) : m_digits(digits), m_exponent(digits == 0 ? 0 : exponent) {
  for (; m_digits != 0 && m_digits % 10 == 0; m_digits /= 10) ++m_exponent;
}

Decimal Decimal::Of(float value) {
  return WithDigits(value, FLOAT_DIGITS);
}

Decimal Decimal::Of(double value) {
  return WithDigits(value, DOUBLE_DIGITS);
}

Decimal Decimal::RoundedDown(int places) const {
  const int excess = -places - m_exponent;
  if (excess <= 0) return *this;
  // The digits never end in a zero, so a cut always loses something, and a negative number goes
  // one further down: -1.15 to one place is -11 - 1, or -1.2.
  return {WithoutLastDigits(m_digits, excess) - (m_digits < 0), -places};
}

Decimal Decimal::Rounded(int places) const {
  const int excess = -places - m_exponent;
  if (excess <= 0) return *this;
  const int64_t withOneMore = WithoutLastDigits(m_digits, excess - 1);
  // The last digit over 5 gives 1 from 5 up, with the number's sign: 1.15 to one place is 11 + 5 /
  // 5, or 1.2.
  return {withOneMore / 10 + withOneMore % 10 / 5, -places};
}

int Decimal::Magnitude() const {
  return int(DigitsOf(m_digits).size()) - 1 + m_exponent;
}

std::string Decimal::ToText(int leastDecimals) const {
  const int decimals = std::max({leastDecimals, -m_exponent, 0});
  std::string text = DigitsOf(m_digits) + std::string(m_exponent + decimals, '0');
  // 0.05 is "5" with two decimals; padded to "005" it has a digit before the point.
  text = fmt::format("{:0>{}}", text, decimals + 1);

  const int point = int(text.size()) - decimals;
  if (decimals > 0) text.insert(point, 1, decimalMark);
  for (int place = point - 3; place > 0; place -= 3) text.insert(place, 1, groupMark);
  return m_digits < 0 ? '-' + text : text;
}
