#pragma once

#include <climits>
#include <string_view>

/// For testers who force a condition: the number that the player has to have so that its comparison with
/// `value` passes, or fails.
namespace ValidatableUtil {

/// The answer, with a warning, to an unknown comparison type; callers then change nothing.
inline constexpr int UNDEFINED_INT = INT_MIN;

int GetValidValue(int value, std::string_view comparisonType);
int GetInvalidValue(int value, std::string_view comparisonType);

}  // namespace ValidatableUtil
