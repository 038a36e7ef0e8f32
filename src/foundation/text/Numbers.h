#pragma once

#include <algorithm>
#include <climits>
#include <cmath>
#include <string>

/// Cut toward zero and clamped to what an int holds; 0 for an undefined number. Use it in place of a cast
/// wherever the number comes from a curve or a division: casting infinity is undefined.
inline int ToInt(double value) {
  return std::isnan(value) ? 0 : int(std::clamp<double>(value, INT_MIN, INT_MAX));
}

/// How the game rounds: 10.5 gives 10, 11.5 gives 12.
inline double RoundHalfToEven(double value) {
  return std::nearbyint(value);
}
inline int RoundToInt(double value) {
  return ToInt(RoundHalfToEven(value));
}

/// A number as logs and tools show it: up to 7 significant digits of a float, 15 of a double; "Infinity",
/// "-Infinity", "NaN".
std::string PlainText(float value);
std::string PlainText(double value);
