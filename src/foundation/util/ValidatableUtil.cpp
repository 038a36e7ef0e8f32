/*
 * Finds the number nearest to a configured value that makes a comparison pass or fail, by adding a
 * small step from a table. Both public functions share one lookup and differ only in which step
 * they take.
 */
#include "foundation/util/ValidatableUtil.h"

#include <fmt/core.h>

#include "engine/core/Log.h"

namespace ValidatableUtil {

namespace {

/// How far from the configured value the nearest number lies that passes, and the nearest that fails.
struct Steps {
  std::string_view comparisonType;
  int valid, invalid;
};
// With 5 configured, "gt" gives 6 to pass and 5 to fail, and "le" gives 5 and 6.
constexpr Steps STEPS[] = {{"eq", 0, -1}, {"ge", 0, -1}, {"le", 0, +1},
                           {"gt", +1, 0}, {"lt", -1, 0}, {"ne", -1, 0}};

int GetValue(int value, std::string_view comparisonType, bool valid) {
  for (const Steps& steps : STEPS) {
    if (steps.comparisonType != comparisonType) continue;
    // Added in 64 bits, as "gt" with INT_MAX would overflow an int; no int passes there, so the
    // answer is UNDEFINED_INT.
    const int64_t forced = int64_t(value) + (valid ? steps.valid : steps.invalid);
    return forced < INT_MIN || forced > INT_MAX ? UNDEFINED_INT : int(forced);
  }
  const std::string reason = comparisonType.empty()
                                 ? "comparison type is null or empty."
                                 : fmt::format("unsupported comparison type {}", comparisonType);
  Log::Warning(fmt::format("Cannot get {} value; {}", valid ? "valid" : "invalid", reason));
  return UNDEFINED_INT;
}

}  // namespace

int GetValidValue(int value, std::string_view comparisonType) {
  return GetValue(value, comparisonType, true);
}

int GetInvalidValue(int value, std::string_view comparisonType) {
  return GetValue(value, comparisonType, false);
}

}  // namespace ValidatableUtil
