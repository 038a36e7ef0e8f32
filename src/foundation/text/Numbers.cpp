/*
 * Prints a number with as many significant digits as its type is good for, independent of the
 * language's marks.
 */
#include "foundation/text/Numbers.h"

#include <fmt/core.h>

#include "foundation/text/Decimal.h"

static std::string WithDigits(double value, int significantDigits) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  // Catches negative zero too, which would print as "-0".
  return value == 0 ? "0" : fmt::format("{:.{}G}", value, significantDigits);
}

std::string PlainText(float value) {
  return WithDigits(value, Decimal::FLOAT_DIGITS);
}

std::string PlainText(double value) {
  return WithDigits(value, Decimal::DOUBLE_DIGITS);
}
