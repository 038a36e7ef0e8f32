#pragma once

#include <cstdint>
#include <string>

/// A number exactly as it is written, for rounding what the player reads: in binary 1.15 lies a little below
/// itself, and rounded down to two places it would show as 1.14.
class Decimal {
 public:
  /// The digits that the binary types are good for; what lies beyond is noise.
  static constexpr int FLOAT_DIGITS = 7, DOUBLE_DIGITS = 15;

  /// Between groups of three digits, and before the decimals: as the player's language has them.
  inline static char groupMark = ',', decimalMark = '.';

  /// digits × 10^exponent
  Decimal(int64_t digits = 0, int exponent = 0);
  /// Of finite numbers only.
  static Decimal Of(float value);
  static Decimal Of(double value);

  Decimal TimesPowerOfTen(int power) const { return {m_digits, m_exponent + power}; }
  /// To so many decimals; below 0 that is to tens, hundreds and so on.
  Decimal RoundedDown(int places) const;  ///< toward minus infinity
  Decimal Rounded(int places) const;      ///< halves away from zero
  int Magnitude() const;                  ///< the power of ten of its first digit

  /// "-1,234.5" in English, with zeros added until it has that many decimals.
  std::string ToText(int leastDecimals = 0) const;

  bool operator==(const Decimal&) const = default;

 private:
  int64_t m_digits;  // never ends in a zero, so that equal numbers are stored alike
  int m_exponent;
};
