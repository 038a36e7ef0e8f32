#pragma once

#include <algorithm>
#include <climits>
#include <cstdint>
#include <string>

#include "engine/core/OrderedMap.h"

/// Balances, counts and prices are 32-bit numbers that stop at their ends: a sum that wrapped around would
/// turn a gain into a loss, or a price into a payment.
namespace Amounts {

using ByName = OrderedMap<std::string, int>;

inline constexpr int UNLIMITED = INT_MAX;

constexpr int Saturate(int64_t value) {
  return int(std::clamp<int64_t>(value, -INT_MAX, INT_MAX));  // so that each result can be negated
}
constexpr int Sum(int first, int second) {
  return Saturate(int64_t(first) + second);
}
constexpr int Product(int amount, int count) {
  return Saturate(int64_t(amount) * count);
}
/// How much lacks up to the limit; 0 at and beyond it.
constexpr int Room(int amount, int limit) {
  return std::max(0, Saturate(int64_t(limit) - amount));
}

}  // namespace Amounts
