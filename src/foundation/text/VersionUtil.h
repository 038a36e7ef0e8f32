#pragma once

#include <string_view>

namespace Quorvane::VersionUtil {

/// Compares "1.4.2" part by part, as far as the required version goes and until the two differ. True when
/// either is empty. Throws a std::invalid_argument when it comes to a part that is no whole number.
bool MeetsOrExceedsVersion(std::string_view requiredVersion, std::string_view actualVersion);

}  // namespace Quorvane::VersionUtil
