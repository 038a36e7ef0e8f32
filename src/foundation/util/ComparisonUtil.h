#pragma once

#include <string>
#include <string_view>

#include "engine/core/Log.h"

namespace ComparisonUtil {

/// Compares by a code of the condition language: "eq", "ne", "gt", "ge", "lt" or "le". Any other gives false
/// and a warning.
template <class Number1, class Number2>
bool Compare(Number1 value1, Number2 value2, std::string_view comparisonType) {
  if (comparisonType == "eq") return value1 == value2;
  if (comparisonType == "ne") return value1 != value2;
  if (comparisonType == "gt") return value1 > value2;
  if (comparisonType == "ge") return value1 >= value2;
  if (comparisonType == "lt") return value1 < value2;
  if (comparisonType == "le") return value1 <= value2;
  Log::Warning(comparisonType.empty() ? "Comparison type is null or empty."
                                      : "Unsupported comparison type " + std::string(comparisonType));
  return false;
}

}  // namespace ComparisonUtil
